/*
 * Shows the mailbox a page at a time, one mail in full, and the form that writes a mail to a
 * player or to the union. The list asks the server for a page, keeps the mails it got and draws
 * its rows from them. A press on a row opens the detail window with the mail's id, and that window
 * asks for the content itself. Its Reply opens the form with the sender's id and name. Answers
 * come later, so the drawing is done in callbacks. Unsent text outlives the form in MailDrafts.
 */
#include "common/Colours.h"
#include "common/Requests.h"
#include "common/ServerTexts.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/text/TextMarkup.h"
#include "protocol/C2F_GetSlgMailItem.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2S_DelectSLGEvent.h"
#include "social/ChatLinks.h"
#include "ui/blocks/Ends.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

namespace
{
/// The server's own mail has keys for its texts; in that of players, tags are plain text.
std::string MailText(const std::string& text, int64_t sender)
{
    return sender == 0 ? ZCommonFunction::ServerText(text) : WithoutTags(text);
}
/// What only the server says. No lord's words have a colour, so nobody can write its letters.
std::string Sealed(const std::string& text) { return ZCommonFunction::ToColor(text, "#A03018"); }

/// That of another lord's present is the server's, too, as in "粮草车 ×2". What they write has one line.
std::string TitleOf(const auto& mail)
{
    // A line break marks a title that the server filled in, even when uid names a player. With uid
    // 7 and a title of two lines, MailText is given 0, so the title goes through ServerText, then
    // WithoutTags, and gets the seal's colour. A title of one line from uid 7 goes through
    // WithoutTags only and stays uncoloured.
    const bool isFilled = mail.zhiTi.find('\n') != std::string::npos;
    const std::string said = MailText(mail.zhiTi, isFilled ? 0 : mail.uid);
    // Tested on the converted text and not on zhiTi, since that is what the player would see.
    if (said.empty()) return Offers::Say("（无标题）");
    return mail.uid == 0 ? said : isFilled ? Sealed(ChatLinks::WithoutTags(said)) : ChatLinks::WithoutTags(said);
}
std::string SenderOf(const auto& mail)
{
    const std::string name = MailText(mail.faJiangRen, mail.uid);
    return mail.uid == 0 ? Sealed(name) : name;
}
} // namespace

/// The mailbox, page by page.
class SlgMailPanel final : public HotfixComponent
{
    struct Mail final : Row
    {
        Control<ZCToggle> S_Toggle{this, "S_Toggle", &SlgMailPanel::Tick};
        Control<ZCText> S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"}, S_Text4{this, "S_Text4"};
        Control<ZCommonBt> S_Button{this, "S_Button", &SlgMailPanel::Read};
    };
    List<Mail> F_EventListObj{this, "F_EventListObj", &SlgMailPanel::ShowMail};
    Control<ZCText> F_IndexText{this, "F_IndexText"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_LeftButton{this, "F_LeftButton", &SlgMailPanel::TurnBack};
    Control<ZCommonBt> F_RigthButton{this, "F_RigthButton", &SlgMailPanel::TurnOn};
    Control<ZCommonBt> F_AllBtn{this, "F_AllBtn", &SlgMailPanel::TickAll};
    Control<ZCommonBt> F_DeleteBtn{this, "F_DeleteBtn", &SlgMailPanel::Delete};
    Control<ZCommonBt> F_SendMailBtn{this, "F_SendMailBtn", &SlgMailPanel::Write};

    bool AddAction() override
    {
        AskForPage();
        return true;
    }

    // Pages count from 1. Until TakePage gets the answer, the old rows stay.
    void AskForPage() { ZCommonFunction::Send(C2F_SlgMailDatas{.index = index}, this, &SlgMailPanel::TakePage); }
    void TurnBack() { TurnTo(index - 1); }
    void TurnOn() { TurnTo(index + 1); }
    void TurnTo(int32_t page)
    {
        // Total is never below 1, which clamp needs for its bounds. On page 1, TurnBack gives
        // clamp(0, 1, Total) = 1, so the same page is asked for again and not one outside the
        // mailbox.
        index = std::clamp(page, 1, Total);
        AskForPage();
    }

    void TakePage(const F2C_SlgMailDatas& page)
    {
        // An empty mailbox still counts as one page, so the text can read 1/1.
        Total = std::max(page.total, 1);
        // On page 3 with a total of 2, TurnTo(2) asks anew and this answer is dropped. The next
        // answer passes the test unless the total has shrunk again.
        if (index > Total) return TurnTo(Total); // its last mails were deleted
        mails = page.datas;
        // Newest first, but only within this page, as the server decides which mails a page holds.
        // Mails of the same time keep the order in which they came.
        std::ranges::stable_sort(mails, std::greater(), &ZModel::SlgMailData::jiShouTime);
        F_IndexText->SetText(fmt::format("{}/{}", index, Total));
        ShowEnds(*F_LeftButton, *F_RigthButton, index == 1, index == Total);
        ShowMails();
    }
    // Draws from mails without asking the server, so a changed tick or isRead shows at once.
    void ShowMails()
    {
        F_NoText.SetActive(mails.empty());
        F_EventListObj->Refurbish(static_cast<int32_t>(mails.size()));
    }

    void ShowMail(int32_t place, Mail& row)
    {
        const ZModel::SlgMailData& mail = mails[static_cast<size_t>(place)];
        // Read from selectList and not from the row, since the row shows another mail after a turn
        // of the page. Ticks made on other pages are kept that way.
        row.S_Toggle->SetOn(std::ranges::count(selectList, mail.id) > 0);
        row.S_Text2->SetText((mail.isRead == 0 ? Offers::Say("<color=red>[new]</color>") : "") + TitleOf(mail) +
                             (mail.isItem ? Offers::Say("（有道具）") : ""));
        row.S_Text3->SetText(SenderOf(mail));
        row.S_Text4->SetText(ZCommonFunction::StampToTimesFormats(mail.jiShouTime));
    }

    void Read(int32_t place)
    {
        ZModel::SlgMailData& mail = mails.at(static_cast<size_t>(place));
        // Set in the panel's own copy, so that ShowMails can drop the [new] without a new request.
        mail.isRead = 1;
        Hud::Open("SlgMailInfoPanel", WT_NoClose, {mail.id});
        ShowMails();
    }

    void Tick(int32_t place, bool isOn)
    {
        const int64_t id = mails.at(static_cast<size_t>(place)).id;
        // Erased first, so an id stands in the list at most once, even if the same state is
        // reported twice.
        std::erase(selectList, id);
        if (isOn) selectList.push_back(id);
    }

    void TickAll()
    {
        if (mails.empty()) return Offers::Tip("没有邮件");
        // Ticks from other pages go as well: what remains are the ids of the page now shown.
        selectList.clear();
        for (const ZModel::SlgMailData& mail : mails) selectList.push_back(mail.id);
        ShowMails();
    }

    void Delete()
    {
        if (selectList.empty()) return Offers::Tip("1918");
        // The ids may come from several pages, not only from the one in view.
        ZCommonFunction::Send(C2S_DelectSLGEvent{.ids = selectList, .state = 1}, this, &SlgMailPanel::Forget);
    }
    // After an error the ticks stay, so the player can change them and press again. Only a success
    // empties selectList, and the redraw then shows the toggles off.
    void Forget(const S2C_DelectSLGEvent& answer)
    {
        if (answer.error != 0) return; // one has gifts to be claimed first
        selectList.clear();
        ShowMails();
    }
    void Write() { Hud::Open("SendMailPanel", WT_NoClose); }

    int32_t index = 1, Total = 1; // pages
    std::vector<ZModel::SlgMailData> mails;
    std::vector<int64_t> selectList;
};
PANEL(SlgMailPanel)

/// One mail, whose id it takes.
class SlgMailInfoPanel final : public HotfixComponent
{
    Control<ZCText> F_TitleText{this, "F_TitleText"}, F_ContentLevelText{this, "F_ContentLevelText"};
    Control<ZCText> F_FaJiangRenText{this, "F_FaJiangRenText"}, F_ShouJiangRenText{this, "F_ShouJiangRenText"};
    Control<ZCText> F_TimeText{this, "F_TimeText"};
    Control<ItemGrid> F_TroopsItem{this, "F_TroopsItem"};
    Control<ZCommonBt> F_Reply{this, "F_Reply", &SlgMailInfoPanel::Reply},
        F_Claim{this, "F_Claim", &SlgMailInfoPanel::Claim};

    bool OnInit(const Args& args) override
    {
        Id = args.Get<int64_t>(0);
        return true;
    }
    bool AddResEvent() override
    {
        // Once the gifts are claimed the mail is asked for again, and ShowMail hides F_Claim if no
        // items are left.
        On("F2C_GetSlgMailItem", &SlgMailInfoPanel::AskForMail);
        return true;
    }
    bool AddAction() override
    {
        // Hidden until the answer is here, since Claim sends the id of the mail that ShowMail
        // stores.
        F_Claim.SetActive(false);
        AskForMail();
        return true;
    }

    void AskForMail() { ZCommonFunction::Send(C2F_SlgMailData{.id = Id}, this, &SlgMailInfoPanel::ShowMail); }

    void ShowMail(const F2C_SlgMailData& reply)
    {
        if (!reply.data) return;
        // Copied, because Reply and Claim need it after the answer is gone.
        mail = *reply.data;
        F_TitleText->SetText(TitleOf(mail));
        F_ContentLevelText->SetText(MailText(mail.content, mail.uid));
        F_FaJiangRenText->SetText(SenderOf(mail));
        F_ShouJiangRenText->SetText(Hud::Lord().userName);
        F_TimeText->SetText(ZCommonFunction::StampToTimesFormats(mail.jiShouTime));
        F_TroopsItem->Show(mail.items);
        F_Claim.SetActive(!mail.items.empty());
    }

    void Reply()
    {
        // The server, uid 0, gets no reply. The false says that the letter isn't for the union; id
        // and name follow in the order in which SendMailPanel::OnInit reads them.
        if (mail.uid != 0) Hud::Open("SendMailPanel", WT_NoClose, {false, mail.uid, mail.faJiangRen});
    }
    void Claim() { ZCommonFunction::Send(C2F_GetSlgMailItem{.id = mail.id}); }

    int64_t Id = 0;
    ZModel::SlgMailInfo mail;
};
PANEL(SlgMailInfoPanel)

/// What he wrote when a window closed, until it is sent.
struct MailDrafts final : ZManagerTemplate<MailDrafts>
{
    using Key = std::tuple<int64_t, bool, int64_t>; // who writes, whether to his union, and to whom
    struct Draft
    {
        std::string to, theme, content;
    };
    // One draft for each key. An answer to player 7 is kept under (writer, false, 7), a new letter
    // under (writer, false, 0), whatever name was typed, so the next new letter finds it.
    std::map<Key, Draft> kept;
};

/// Writes a mail. Takes true for one to the union, or false with the id and the name of whom it answers.
class SendMailPanel final : public HotfixComponent
{
    Control<ZCInputField> F_NameInputField{this, "F_NameInputField"}, F_ZiTiInputField{this, "F_ZiTiInputField"};
    Control<ZCInputField> F_HintInputField{this, "F_HintInputField"};
    Control<ZCText> F_Address{this, "F_Address"}; // instead of the first field when it is settled
    Control<ZCommonBt> F_SendButton{this, "F_SendButton", &SendMailPanel::Send};

    bool OnInit(const Args& args) override
    {
        isUnion = args.Get<bool>(0, false);
        uid = args.Get<int64_t>(1, 0);
        // Without an id a name in the arguments is ignored, and the player types one.
        if (uid != 0) playername = args.Get<std::string>(2, {});
        return true;
    }
    bool AddAction() override
    {
        // Filled even when it is about to be hidden, since Address reads the name from this field.
        F_NameInputField->SetText(isUnion ? Offers::Say("公会全体成员") : playername);
        const bool isAddressed = isUnion || uid != 0;
        F_NameInputField.SetActive(!isAddressed);
        F_Address->SetText(isAddressed ? F_NameInputField->Text() : "");
        const auto& drafts = MailDrafts::Instance().kept;
        if (const auto draft = drafts.find(Key()); draft != drafts.end())
        {
            // For an answer or a union mail the arguments settle the addressee, so only theme and
            // content come from the draft.
            if (uid == 0 && !isUnion) F_NameInputField->SetText(draft->second.to);
            F_ZiTiInputField->SetText(draft->second.theme);
            F_HintInputField->SetText(draft->second.content);
        }
        return true;
    }

    /// Names may be longer. An answer reaches him by his number then, and any other letter if that stands there.
    static constexpr size_t longestAddress = 18; // bytes
    // Gives the name to send, or an empty one where isUnion or uid is enough. Six characters of
    // three bytes make 18 and are sent. With seven, 21 bytes, an answer goes by uid alone, while a
    // letter without uid keeps the name and gets tip 1912.
    std::string Address() const
    {
        const std::string& name = F_NameInputField->Text();
        return isUnion || (uid != 0 && name.size() > longestAddress) ? "" : name;
    }
    // Returns the tip of the first fault, or null if there is none. Sizes are in bytes, not
    // characters: content of 200 passes, 201 doesn't. An empty name is a fault only if neither
    // isUnion nor uid gives the addressee.
    static const char* FaultOf(const C2F_SendMail& mail)
    {
        if (mail.playerName == Hud::Lord().userName) return "1909";
        if (!mail.isUnion && mail.playerName.empty() && mail.uid == 0) return "1910";
        if (mail.theme.empty()) return "1911";
        if (mail.playerName.size() > longestAddress) return "1912";
        if (mail.theme.size() > 32) return "1913";
        return mail.content.size() > 200 ? "1914" : nullptr;
    }

    void Send()
    {
        const C2F_SendMail mail{.theme = F_ZiTiInputField->Text(),
                                .isUnion = isUnion,
                                .playerName = Address(),
                                .content = F_HintInputField->Text(),
                                .uid = uid};
        if (const char* fault = FaultOf(mail)) return Offers::Tip(fault);
        // A refused mail stays, so that its writer can mend it.
        const auto settle = [draft = Key(), panel = Handle<SendMailPanel>(this)](const F2C_SendMail& reply)
        {
            if (reply.error != 0) return;
            // The window may have been closed before the answer came. The key was taken at
            // sending, so the draft can be erased all the same.
            if (panel) panel->CloseMySelf();
            // Follows the close, because Clear stores the text under this very key; in the other
            // order a mail already sent could be kept as a draft again.
            MailDrafts::Instance().kept.erase(draft);
        };
        ZCommonFunction::Send(mail, {}, settle);
    }
    /// Something else may have opened while he wrote.
    void Clear() override
    {
        MailDrafts::Instance().kept[Key()] = {F_NameInputField->Text(), F_ZiTiInputField->Text(),
                                              F_HintInputField->Text()};
    }
    // Reads what OnInit sets, so it gives the right key only after that.
    MailDrafts::Key Key() const { return {Hud::Lord().uid, isUnion, uid}; }

    bool isUnion = false;
    int64_t uid = 0;
    std::string playername;
};
PANEL(SendMailPanel)
