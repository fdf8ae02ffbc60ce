#include "common/FilterWord.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCInputField.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "ui/lists/ZCScrollRect.h"

// What the developers' demo scenes carry: each tries one service.

/// Three lists: one that ends, one that grows, one that goes round and comes to rest.
class ScrollScene final : public Component
{
public:
    Handle<ZCScrollRect> mScroll0, mScroll1, mScroll2;
    MEMBERS(mScroll0, mScroll1, mScroll2)

    void OnCreate() override
    {
        Fill(mScroll0).SetGroup(1).SetMode(ZCScrollRect::Repeat).SetCount(10);
        Fill(mScroll1).SetGroup(3).SetMode(ZCScrollRect::Asy).SetCount(50);
        Fill(mScroll2).SetGroup(2).SetMode(ZCScrollRect::Circle).SetCount(12);
        mScroll2->CenterEvent.Set(this, [](const ZCScrollRect::ScrollItem& item)
                                  { Debuge::Log("选中了" + std::to_string(item.m_Index)); });
    }

private:
    ZCScrollRect& Fill(const Handle<ZCScrollRect>& list)
    {
        list->UpdateEvent.Set(this,
                              [](const ZCScrollRect::ScrollItem& item)
                              {
                                  const std::string index = std::to_string(item.m_Index);
                                  Debuge::Log(index + "===INDEX");
                                  item.m_GameObject->Child(0).Get<ZCText>()->SetText(index);
                              });
        return *list;
    }
};
COMPONENT(ScrollScene)

/// Says whether a text holds forbidden words.
class Testword final : public Component
{
public:
    Handle<ZCInputField> Input;
    Handle<ZCButton> btn;
    Handle<ZCText> stateText;
    MEMBERS(Input, btn, stateText)

    void OnStart() override
    {
        btn->clicked.Add(this,
                         [this] { stateText->SetText(SystemUtil::IsInvaild(Input->Text()) ? "有非法字符" : ""); });
    }
};
COMPONENT(Testword)

/// The demo's screens, of which one shows at a time.
class DemoScript final : public Component
{
public:
    Handle<SceneObject> mainScreen, characterScreen, journeyScreen, levelScreen, rankingScreen, upgradesScreen,
        shopScreen, spellsScreen, settingsScreen, gamePlayScreen;
    MEMBERS(mainScreen, characterScreen, journeyScreen, levelScreen, rankingScreen, upgradesScreen, shopScreen,
            spellsScreen, settingsScreen, gamePlayScreen)

    void Show(const Handle<SceneObject>& screen)
    {
        EachMember(*this, [](std::string_view, const Handle<SceneObject>& one) { one->SetActive(false); });
        screen->SetActive(true);
    }
};
COMPONENT(DemoScript)

/// A panel that isn't made yet: whichever step of its set-up comes first fails.
class TestStatic final : public HotfixComponent
{
    [[noreturn]] static bool NotMade() { throw std::logic_error("it is not made yet"); }

    bool OnInit(const Args&) override { return NotMade(); }
    bool FindObject() override { return NotMade(); }
    bool AddComponentEvent() override { return NotMade(); }
    bool AddResEvent() override { return NotMade(); }
    bool AddAction() override { return NotMade(); }
};
PANEL(TestStatic)

/// The canvas that windows are arranged on, which never shows in the game.
class EditorMainCanvas final : public Component
{
public:
    void OnCreate() override { Object().SetActive(false); }
};
COMPONENT(EditorMainCanvas)
