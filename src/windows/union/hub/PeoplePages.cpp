/*
 * Fills the member list and the event log of the union's window. Each page shows what is already
 * held or else asks the server, and the window calls it again or hands it the reply when that
 * comes. Rows are drawn by index from the page's own data, so that data must be in place before
 * the list is told its count.
 */
#include "common/CodeNames.h"
#include "common/ServerTexts.h"
#include "protocol/C2F_UnionEventStrList.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/UnionEventData.h"
#include "protocol/UnionMember.h"
#include "windows/union/hub/HubPages.h"

namespace UnionWindows
{
void MembersPage::SendUnionMember()
{
    // After a request, the window's OnMembers leads back here, and the list is then drawn from the
    // shared record.
    if (CityManage::Instance().mMember) return LoadMembers();
    ZCommonFunction::Send(C2F_UnionMember{});
}

void MembersPage::LoadMembers()
{
    members = CityManage::Instance().mMember->members;
    // Office 0, the plain member, counts as 10 and so comes after the offices: 0, 3, 1, 0 becomes
    // 1, 3, 0, 0. Equals keep the server's order.
    std::ranges::stable_sort(members, {}, [](const auto& member) { return member.officer == 0 ? 10 : member.officer; });
    F_MemItem->Refurbish(static_cast<int32_t>(members.size()));
}

void MembersPage::ShowMember(int32_t index, Member& row)
{
    const ZModel::UnionMember& member = members[index];
    // In onLine, 0 means present and 1 means away. The last visit is shown only for someone away
    // whose time is set.
    const bool wasSeen = member.onLine == 1 && member.time >= 1;
    row.S_NameText->SetText((member.name.empty() ? "" : member.name + "\n") + "ID:" + Number(member.uid));
    row.S_LvText->SetText("Lv:" + Number(member.lv));
    row.S_GuangZu->SetText(ZCommonFunction::GetUnionJobName(member.officer));
    row.S_CrystalText->SetText(Words::Labelled("2123", member.contribution));
    row.S_TimeText->SetText(wasSeen ? Say("上次上线时间:") + ZCommonFunction::StampToTimesFormats(member.time) : "");
    row.S_OnLine.SetActive(member.onLine == 0);
    ShowPicture(*row.S_HeadImage, "UI2/NewHead1/" + Number(member.head) + "_1");
    ShowNumbered(*row.S_GuoJiaImage, "UI2/Com/icon_country", member.nationIcon);
}

void MembersPage::OfferActions(int32_t index)
{
    Open("UIPanel/QPH/UnionMemberBtnPanel", {Union().officer, members[index]});
}

void LogPage::SengEventData()
{
    if (EventStrTemp) return LoadEventStr(*EventStrTemp);
    ZCommonFunction::Send(C2F_UnionEventStrList{});
}

void LogPage::LoadEventStr(F2C_UnionEventStrList log)
{
    // The log is taken by value, so SengEventData can pass in the kept one: it is copied before
    // being overwritten.
    EventStrTemp = std::move(log);
    F_EventScrollView->SetCount(static_cast<int32_t>(EventStrTemp->dataList.size()));
}

void LogPage::ShowLine(int32_t index, Line& row)
{
    const ZModel::UnionEventData& event = EventStrTemp->dataList.at(index);
    row.S_Text1->SetText(Say(event.typeStr));
    row.S_Text2->SetText(ZCommonFunction::ServerText(event.str));
    row.S_Text3->SetText(ZCommonFunction::StampToTimesFormats(event.time));
}

void LogPage::ShowWhole(int32_t index)
{
    const ZModel::UnionEventData& event = EventStrTemp->dataList.at(index);
    Explain(this, Say(event.typeStr), ZCommonFunction::ServerText(event.str));
}
} // namespace UnionWindows
