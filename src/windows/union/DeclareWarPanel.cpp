/*
 * Shows one of two faces, chosen by whether proId is 0: a sum that guards the declaration of war,
 * or the text of an offer. OnInit stores proId, AddAction sets up the matching half, and Confirm
 * branches on the same value when the button is pressed. The sum lives in x and y from SetInfo
 * until CheckAnswer compares the typed number with it.
 */
#include "engine/controls/ZCInputField.h"
#include "engine/Random.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "windows/main/Hud.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// Asks for a small sum before war is declared on a miracle. Takes the miracle's row; with 0 it tells of an offer
/// instead.
class DeclareWarPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_Text{this, "F_Text"}, F_OfferText{this, "F_OfferText"};
    Control<SceneObject> F_Question{this, "F_Question"}, F_Offer{this, "F_Offer"};
    Control<ZCInputField> F_NameInputField{this, "F_NameInputField"};
    Control<ZCommonBt> F_CreateBtn{this, "F_CreateBtn", &DeclareWarPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        proId = args.Get<int32_t>(0);
        return true;
    }
    bool AddAction() override
    {
        F_Question.SetActive(proId != 0);
        F_Offer.SetActive(proId == 0);
        F_TypeText->SetKey(proId != 0 ? "宣战" : "活动提示");
        F_CreateBtn->setName(Say(proId != 0 ? "240" : "我要开通"));
        proId != 0 ? SetInfo() : LoadActivity();
        return true;
    }

    void SetInfo()
    {
        x = Random::Range(1, 10);
        y = Random::Range(1, 10);
        F_Text->SetText(fmt::format("{}+{}=?", x, y));
    }
    void LoadActivity()
    {
        F_OfferText->SetText(Say("活动：") + "\n" + Say("无限水晶:开通后无限使用。          价格：30") + "\n" +
                             Say("可加入Q群联系群主开通。"));
    }

    void Confirm() { proId != 0 ? CheckAnswer() : Hud::JoinGroup(); }
    void CheckAnswer()
    {
        const std::string answer = F_NameInputField->Text();
        // For 4+7 the number must be 11. A wrong answer draws a new sum first, so the next try
        // meets fresh numbers; an empty field gets its own tip.
        if (NumberIn(answer) != x + y)
        {
            SetInfo();
            return Tip(answer.empty() ? "1784" : "1785");
        }
        CloseOnceAgreed(ZCommonFunction::Send(C2F_DeclareWarMiracle{.cityId = proId}));
    }

    int32_t proId = 0;
    int32_t x = 0, y = 0; // to be added
};
PANEL(DeclareWarPanel)
} // namespace UnionWindows
