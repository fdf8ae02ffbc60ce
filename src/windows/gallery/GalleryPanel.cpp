/*
 * Shows a row of tabs over one host control and swaps the chosen page's panel into it. OpenPage
 * does the work both at opening and at each press of a tab, and `page` is shared with ShowTab,
 * which colours the tabs by it.
 */
#include "config/tables/LanguageTables.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

namespace
{
/// A page is a panel of its own, with a layout as wide and high as F_Page.
struct Page
{
    const char* name;
    const char* panel;
};
constexpr Page pages[] = {{"市集", "GalleryMarket"},  {"点将", "GalleryHeroes"}, {"旗坊", "GalleryBanner"},
                          {"城门", "GalleryNotices"}, {"校场", "GalleryBlocks"}, {"提示", "GalleryHints"}};
} // namespace

/// Shows what windows can be made of.
class GalleryPanel final : public HotfixComponent
{
    List<ZCommonBt> F_Pages{this, "F_Pages", &GalleryPanel::ShowTab, &GalleryPanel::OpenPage};
    Control<ZUniversalItem> F_Page{this, "F_Page"};
    Control<ZCommonBt> F_Language{this, "F_Language", &GalleryPanel::SwitchLanguage};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &GalleryPanel::Close};

    bool OnInit(const Args& args) override
    {
        page = args.Get<int32_t>(0, 0);
        return true;
    }
    bool AddAction() override
    {
        OpenPage(page);
        return true;
    }

    void ShowTab(int32_t index, ZCommonBt& tab)
    {
        tab.setName(ZCText::translate(pages[index].name));
        tab.setSpriteName(index == page ? "ui/button-red" : "ui/button-brown");
    }
    void OpenPage(int32_t index)
    {
        // Stored before the tabs are redrawn, because ShowTab compares against it: with page 2
        // open, the tab of index 2 turns red and the others brown.
        page = index;
        F_Pages->Refurbish(std::size(pages));
        const std::string path = std::string("UIPanel/QPH/") + pages[index].panel;
        auto& host = *F_Page->ChangeItem<UIBaseComponent>(path, true);
        host.SetHandle(path);
        host.openInit(ZBasePlane::OT_Normal, {});
    }
    void SwitchLanguage()
    {
        // Whatever is not Simplified Chinese counts as English here, so the button then leads back
        // to Chinese.
        const bool isEnglish = langAsset::mLanguage != LanguageType::SimplifiedChinese;
        langAsset::SetLangAsset(isEnglish ? LanguageType::SimplifiedChinese : LanguageType::English);
        // Hands the open page on as argument 0, where OnInit reads it, so that the reset need not
        // fall back to page 0.
        mUiPlane->mArgs = {page};
        ResetMySelf();
    }
    void Close() { CloseMySelf(); }

    int32_t page = 0;
};
PANEL(GalleryPanel)
