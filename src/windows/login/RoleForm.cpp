/*
 * Runs the part of the login window that shows an existing role, or lets a player without one make
 * it. An empty user name selects the creation form, and headindex, flagriindex and notionindex
 * hold its choices between redraws. The two pickers write their field, close and go through
 * LoadSelectCamp again. CreateRole checks both names and sends everything in one request;
 * OnRoleCreated then completes the local record and draws once more.
 */
#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/FilterWord.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/Random.h"
#include "engine/scene/FieldText.h"
#include "protocol/C2F_CreateRole.h"
#include "records/online/CityManage.h"
#include "ui/controls/GreyItem.h"
#include "windows/login/LoadLoginPanel.h"

namespace
{
// The head picker works with positions in this array, and the number stored and sent is the value:
// row 3 gives head 36.
constexpr int32_t heads[] = {1, 2, 3, 36, 37, 38};
// Both ends can be chosen, so the picker has 186 - 2 + 1 = 185 rows, and row 0 is sign 2.
constexpr int32_t firstSign = 2, lastSign = 186;
constexpr int32_t camps = 5;
constexpr int32_t china = 2;

void ShowHeadPicture(ZCImage& image, int32_t head)
{
    ZCommonFunction::SwitchSprite(image, fmt::format("UI2/NewHead1/{}_1", head));
}

/// Without any blank, and without the wide ones of Chinese keyboards at its ends.
std::string WithoutBlanks(std::string text)
{
    constexpr std::string_view wide = "\u3000";
    // The wide blank is longer than one char, so this test of single chars can't find it; the
    // loops below compare it as a whole.
    std::erase_if(text, [](char letter) { return letter == ' ' || letter == '\t'; });
    while (text.starts_with(wide)) text.erase(0, wide.size());
    while (text.ends_with(wide)) text.resize(text.size() - wide.size());
    return text;
}

/// Why a name can't be used, or none. Lengths are bytes: a Chinese character has three.
const char* Refusal(const std::string& name, const char* empty, const char* tooShort, const char* tooLong)
{
    if (name.empty()) return empty;
    // Two characters of three bytes make exactly 6 and pass, while plain letters count one each,
    // so five of them are too short.
    if (name.size() < 6) return tooShort;
    if (name.size() > 22) return tooLong;
    return SystemUtil::IsInvaild(name) ? "有非法字符" : nullptr;
}
} // namespace

void LoadLoginPanel::LoadSelectCamp()
{
    const UserData& user = CityManage::Instance().mUserData;
    const bool isNew = user.userName.empty();
    F_RoleInfo.SetActive(!isNew);
    F_SecletCamp.SetActive(isNew);
    ZCommonFunction::ChangeGreyR(mLoginBtn->Object(), isNew, GT_None); // "Create" comes first
    if (isNew)
    {
        // Zero means that nothing is chosen yet. Only then is a sign or a head drawn by lot, so
        // the redraw after a pick keeps the pick. The upper bound is exclusive, hence the + 1.
        if (flagriindex == 0) flagriindex = Random::Range(firstSign, lastSign + 1);
        if (headindex == 0) headindex = heads[Random::Range(0, static_cast<int32_t>(std::size(heads)))];
        F_ToggleCamp->Refurbish(camps);
        // Each field cleans its own text whenever it changes, so CreateRole can take the texts as
        // they are. The pointer is captured by value because the loop variable is gone when the
        // handler runs.
        for (ZCInputField* field : {&*F_IDInputField, &*F_CityIDInputField})
            field->changed.Set(this, [field](const std::string& name) { field->SetText(WithoutBlanks(name)); });
        ShowHeadPicture(*F_TitleImage, headindex);
    }
    else
    {
        const auto word = [](const char* key) { return ZCommonFunction::TranslationString(key); };
        F_NameText->SetText(fmt::format("{}{}{}", user.userName, word("  等级"), user.lv));
        F_CampLabel->SetText(ZCommonFunction::GetNationCampName(user.nationId));
        F_UnionText->SetText(user.unionName.empty() ? "" : word("公会"));
        F_UnionLabel->SetText(user.unionName);
    }
    FlagSetting();
}

void LoadLoginPanel::OnRoleCreated()
{
    // The gate tells these only at the next login.
    UserData& user = CityManage::Instance().mUserData;
    // LoadSelectCamp selects its form by userName, which isn't written here: it must already be in
    // the record for the finished role to show.
    user.headicon = headindex;
    user.cityName = F_CityIDInputField->Text();
    DialogManager::ShowTips("创建角色成功");
    LoadSelectCamp();
}

void LoadLoginPanel::FlagSetting()
{
    // The position is the camp, and it doesn't follow the control's number: camp 0 has
    // F_UiFlagItem4, camp 1 has F_UiFlagItem1.
    const Control<FlagItemUI>* const flags[camps] = {&F_UiFlagItem4, &F_UiFlagItem1, &F_UiFlagItem2, &F_UiFlagItem3,
                                                     &F_UiFlagItem5};
    for (int32_t camp = 0; camp < camps; ++camp)
    {
        flags[camp]->SetActive(camp == notionindex);
        (*flags[camp])->rikey = flagriindex;
    }
}

void LoadLoginPanel::ShowCamp(int32_t index, ZCToggle& toggle) { toggle.SetOn(index == notionindex); }

void LoadLoginPanel::ChooseCamp(int32_t index)
{
    // A toggle that reports while it is off is ignored, so the camp being left can't overwrite the
    // new one.
    if (!(*F_ToggleCamp)[index]->IsOn()) return;
    notionindex = index;
    FlagSetting();
}

void LoadLoginPanel::LoadHeadIcon()
{
    F_HeadBgImage.SetActive(true);
    F_HeadItemObjs->Refurbish(static_cast<int32_t>(std::size(heads)));
}

void LoadLoginPanel::ShowHead(int32_t index, HeadItem& item) { ShowHeadPicture(*item.S_TitleImage, heads[index]); }

void LoadLoginPanel::ChooseHead(int32_t index)
{
    // Stored before the redraw, since LoadSelectCamp takes the title picture from headindex.
    headindex = heads[index];
    ClosePickers();
    LoadSelectCamp();
}

void LoadLoginPanel::LoadFlagIcon()
{
    F_FlagBgImage.SetActive(true);
    F_FlagItemObjs->Refurbish(lastSign - firstSign + 1);
}

void LoadLoginPanel::ShowFlag(int32_t index, FlagItem& item)
{
    // Camp 2 has a flag item of its own. The others share the second one, which also needs the
    // camp, counted from 1.
    item.S_UiFlagItem1.SetActive(notionindex == china);
    item.S_UiFlagItem2.SetActive(notionindex != china);
    item.S_UiFlagItem1->rikey = item.S_UiFlagItem2->rikey = index + firstSign;
    item.S_UiFlagItem2->miangkey = notionindex + 1;
    // The signs are Chinese in every language. One text has their names, by their numbers.
    const std::string names = ZCommonFunction::TranslationString("各家姓氏");
    // Signs count from 1 and the pieces from 0: row 0 is sign 2 and takes piece 0 + 2 - 1 = 1. The
    // last row needs piece 185, and at() throws if the text has fewer. The pieces are views into
    // names, which must outlive them.
    const std::vector<std::string_view> each = SplitText(names, ' ');
    item.S_Name->SetText(std::string(each.at(static_cast<size_t>(index + firstSign - 1))));
}

void LoadLoginPanel::ChooseFlag(int32_t index)
{
    flagriindex = index + firstSign;
    ClosePickers();
    LoadSelectCamp();
}

void LoadLoginPanel::ClosePickers()
{
    F_HeadBgImage.SetActive(false);
    F_FlagBgImage.SetActive(false);
}

void LoadLoginPanel::CreateRole()
{
    const std::string &name = F_IDInputField->Text(), &city = F_CityIDInputField->Text();
    // The city's name is checked only when the role's name has passed, so one tip shows at a time,
    // and nothing is sent until both pass.
    const char* refusal = Refusal(name, "名字不能为空", "名字长度不能小于2个汉字", "名字长度不能大于6个汉字");
    if (!refusal) refusal = Refusal(city, "城名不能为空", "城名长度不能小于2个汉字", "城名长度不能大于6个汉字");
    if (refusal)
        DialogManager::ShowTips(refusal);
    else
        ZCommonFunction::Send(C2F_CreateRole{.userName = name,
                                             .nationId = notionindex,
                                             .flagriindex = flagriindex,
                                             .headindex = headindex,
                                             .cityName = city});
}
