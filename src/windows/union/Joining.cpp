/*
 * Three panels that share no state and work through requests to the server and its messages.
 * ApplyUnionPanel asks for a list, keeps it in unions, and remembers the choice by name while it
 * redraws. CreateUnionPanel checks what was typed before it sends, then asks for the new union's
 * details. RecruitUnionMemberPanel shows the applicants it is sent and answers them by uid.
 */
#include "common/CodeNames.h"
#include "common/ServerTexts.h"
#include "config/tables/UnionTables.h"
#include "engine/controls/ZCInputField.h"
#include "engine/time/Time.h"
#include "protocol/ApplyUnionMemberData.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMembers.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_UnionInfo.h"
#include "protocol/C2F_UnionList.h"
#include "protocol/UnionData.h"
#include "social/ChatLinks.h"
#include "windows/union/UnionWindows.h"

// How a player comes into a union: he applies to one or founds his own, and its officers let him in.
namespace UnionWindows
{
/// For a player without a union: those that there are, to apply to.
class ApplyUnionPanel final : public HotfixComponent
{
    struct Entry final : Row
    {
        Control<ZCText> name{this, "S_Text1"}, members{this, "S_Text2"}, nation{this, "S_Text3"};
        Control<ZCText> contribution{this, "S_Text4"}, level{this, "S_Text5"}, motto{this, "S_Text6"};
        Control<ZCImage> S_NationImage{this, "S_NationImage"};
        Control<SceneObject> S_FlagRootObje{this, "S_FlagRootObje"}, S_SelBgImage{this, "S_SelBgImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &ApplyUnionPanel::Choose};
    };
    // Its callbacks index into unions, so that must be filled before Refurbish is called with its
    // size.
    List<Entry> mGroup{this, "F_UnionListObj", &ApplyUnionPanel::ShowEntry};
    Control<ZCInputField> F_CantInputField{this, "F_CantInputField"};
    Control<ZCommonBt> F_SearchButton{this, "F_SearchButton", &ApplyUnionPanel::Search};
    Control<ZCommonBt> F_CreateUnionButton{this, "F_CreateUnionButton", &ApplyUnionPanel::Create};

    // The chosen union
    Control<SceneObject> F_Once{this, "F_Once"}, F_FlagRootObje{this, "F_FlagRootObje"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_LvText{this, "F_LvText"}, F_PcountText{this, "F_PcountText"};
    Control<ZCText> F_NationName{this, "F_NationName"}, F_GXText{this, "F_GXText"}, F_DescText{this, "F_DescText"};
    Control<ZCImage> F_ExpImage{this, "F_ExpImage"}, F_LocatImage{this, "F_LocatImage"};
    Control<ZCommonBt> F_AppleButton{this, "F_AppleButton", &ApplyUnionPanel::Apply};

    static constexpr const char* languageFlags = "UI2/Com/icon_language_flag";

    bool AddResEvent() override
    {
        // An application leaves the panel open, so the player can apply elsewhere; founding a
        // union or being added to one closes it.
        On("F2C_ApplyUnion", &ApplyUnionPanel::OnApplied);
        On("F2C_CreateUnion", &ApplyUnionPanel::Close);
        On("F2C_PlayerAddUnion", &ApplyUnionPanel::Close);
        return true;
    }
    bool AddAction() override
    {
        // The details stay hidden until ShowEntry draws the chosen row and calls ShowChosen.
        F_Once.SetActive(false);
        Send("");
        return true;
    }

    void Search() { Send(F_CantInputField->Text()); }
    // Both the opening request and the searches pass through here and share one waiting time.
    // After a request at second 10, one at 12 is refused and one at 12.5 goes out. A refused one
    // doesn't prolong the wait, and the empty optional lets the first through.
    void Send(std::string name)
    {
        if (lastAsked && Time::RealSeconds() - *lastAsked <= 2) return Tip("1775");
        lastAsked = Time::RealSeconds();
        ZCommonFunction::Send(C2F_UnionList{.name = std::move(name)}, this, &ApplyUnionPanel::ShowList);
    }

    /// A search that finds nothing leaves the list as it was.
    void ShowList(const F2C_UnionList& reply)
    {
        const auto found = reply.unions;
        if (found.empty()) return Tip("没有找到这样的公会。");
        unions = found;
        // The choice survives a new list if its name is still there; otherwise the first union
        // takes its place. The return above guarantees that unions[0] exists.
        if (!std::ranges::count(unions, chosen, &ZModel::UnionData::name)) chosen = unions[0].name;
        Refresh();
    }
    void Choose(int32_t index)
    {
        // The name is kept, not the index, as a new list may put the union in another row. The
        // whole list is redrawn so that the former choice loses its mark.
        chosen = unions[index].name;
        Refresh();
    }
    void Refresh() { mGroup->Refurbish(static_cast<int32_t>(unions.size())); }

    void ShowEntry(int32_t index, Entry& row)
    {
        const ZModel::UnionData& one = unions[index];
        row.name->SetText(one.name);
        row.members->SetText(OutOf(one.tolatPeople, one.maxpeople));
        row.nation->SetText(ZCommonFunction::GetNationName(one.nation));
        row.contribution->SetText(Number(one.contribution));
        row.level->SetText("LV." + Number(one.lv));
        // The motto goes through WithoutTags here but not in ShowChosen, so the two texts may
        // differ.
        row.motto->SetText(ChatLinks::WithoutTags(ZCommonFunction::ServerText(one.recruitNotice)));
        ShowNumbered(*row.S_NationImage, languageFlags, one.localNation);
        DrawWholeFlag(*row.S_FlagRootObje, UnionFlag::Of(one));
        row.S_SelBgImage.SetActive(one.name == chosen);
        // The details are filled while the rows are drawn, so Refresh updates both, and they
        // follow the chosen row's data.
        if (one.name == chosen) ShowChosen(one);
    }
    void ShowChosen(const ZModel::UnionData& one)
    {
        F_Once.SetActive(true);
        F_NameText->SetText(one.name);
        F_PcountText->SetText(OutOf(one.tolatPeople, one.maxpeople));
        F_NationName->SetText(ZCommonFunction::GetNationName(one.nation));
        F_GXText->SetText(Number(one.contribution));
        F_LvText->SetText(Number(one.lv));
        F_DescText->SetText(ZCommonFunction::ServerText(one.recruitNotice));
        // The bar sets the union's experience against the exp in the table row for its present
        // level.
        F_ExpImage->SetFillAmount(Share(one.currExp, Union_DataAsset::Instance().GetProperty(one.lv).exp));
        ShowNumbered(*F_LocatImage, languageFlags, one.localNation);
        DrawWholeFlag(*F_FlagRootObje, UnionFlag::Of(one));
    }

    void Apply() { ZCommonFunction::Send(C2F_ApplyUnion{.name = chosen}); }
    void OnApplied() { Tip("1767"); }
    // Level 10 itself is enough; level 9 gets the tip.
    void Create() { Me().lv >= 10 ? Open("UIPanel/QPH/CreateUnionPanel") : Tip("等级达到10级后才可创建公会"); }
    void Close() { CloseMySelf(); }

    std::vector<ZModel::UnionData> unions;
    std::string chosen; // its name
    std::optional<double> lastAsked;
};
PANEL(ApplyUnionPanel)

/// Founds a union.
class CreateUnionPanel final : public HotfixComponent
{
    Control<ZCText> F_Text2{this, "F_Text2"}; // above the motto, which goes into F_HintInputField
    Control<ZCText> F_DesText{this, "F_DesText"};
    Control<ZCInputField> F_NameInputField{this, "F_NameInputField"}, F_HintInputField{this, "F_HintInputField"};
    Control<ZCommonBt> F_CreateBtn{this, "F_CreateBtn", &CreateUnionPanel::Create};

    bool AddAction() override
    {
        F_Text2->SetText(Say("2027") + ":");
        F_DesText->SetText(Say("创建条件") + "\n" + Say("消耗100点券即可创建自己的公会。"));
        return true;
    }

    // The checks run in order and the first that fails gives its tip, with nothing sent. A name is
    // required, while the motto may be left empty.
    void Create()
    {
        // Both limits are inclusive, so a name that counts 30 passes and 31 is refused.
        // GetTxtCount does the measuring, as the string's own size counts bytes. The tips take
        // their numbers from these constants.
        constexpr int32_t widestName = 30, widestHint = 160;
        const std::string name = F_NameInputField->Text(), hint = F_HintInputField->Text();
        if (name.empty()) return Tip("1780");
        if (ZCommonFunction::GetTxtCount(name) > widestName) return Tip(Say("1781", {widestName}));
        if (ZCommonFunction::GetTxtCount(hint) > widestHint) return Tip(Say("1782", {widestHint}));
        CloseOnceAgreed(ZCommonFunction::Send(C2F_CreateUnion{.name = name, .hint = hint}, this, OpenUnion));
    }
    // Static, as it needs nothing from the panel. The union's details are requested only after a
    // reply without an error.
    static void OpenUnion(const F2C_CreateUnion& reply)
    {
        if (reply.error == 0) ZCommonFunction::Send(C2F_UnionInfo{});
    }
};
PANEL(CreateUnionPanel)

/// Who waits to be let into the player's union.
class RecruitUnionMemberPanel final : public HotfixComponent
{
    struct Applicant final : Row
    {
        Control<ZCText> name{this, "S_Text1"}, level{this, "S_Text3"}, appliedAt{this, "S_Text4"};
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCommonBt> S_Button{this, "S_Button", &RecruitUnionMemberPanel::Refuse};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &RecruitUnionMemberPanel::Accept};
    };
    List<Applicant> F_UnionListObj{this, "F_UnionListObj", &RecruitUnionMemberPanel::ShowApplicant};
    Control<ZCText> F_CountText{this, "F_CountText"};
    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool AddResEvent() override
    {
        // The request in AddAction names no handler; the list arrives through this subscription.
        On(&RecruitUnionMemberPanel::ShowList);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_ApplyUnionMembers{});
        return true;
    }

    // Replaces the whole list. applicants is set before Refurbish, because ShowApplicant and the
    // buttons look up their row in it.
    void ShowList(const F2C_ApplyUnionMembers& reply)
    {
        applicants = reply.members;
        // With nobody waiting the count is blank and F_NoText shows instead.
        F_CountText->SetText(applicants.empty() ? "" : Say("2218") + ": " + Number(std::ssize(applicants)));
        F_NoText.SetActive(applicants.empty());
        F_UnionListObj->Refurbish(static_cast<int32_t>(applicants.size()));
    }
    void ShowApplicant(int32_t index, Applicant& row)
    {
        const ZModel::ApplyUnionMemberData& who = applicants[index];
        // An applicant without a name is shown by number, such as ID:1024.
        row.name->SetText(who.name.empty() ? "ID:" + Number(who.uid) : who.name);
        row.level->SetText("Lv." + Number(who.lv));
        row.appliedAt->SetText(ZCommonFunction::StampToTimesFormats(who.time));
        ShowNumbered(*row.S_Image, "UI2/Com/icon_country", who.nationIcon);
    }

    void Refuse(int32_t index) { Answer(index, 0); }
    void Accept(int32_t index) { Answer(index, 1); }
    // A state of 1 lets the applicant in and 0 turns him away. applicants isn't touched here, so
    // the row stays until ShowList gets a new list.
    void Answer(int32_t index, int32_t state)
    {
        ZCommonFunction::Send(C2F_ApplyUnionMemberState{.state = state, .uid = applicants[index].uid});
    }

    std::vector<ZModel::ApplyUnionMemberData> applicants;
};
PANEL(RecruitUnionMemberPanel)
} // namespace UnionWindows
