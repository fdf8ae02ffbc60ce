// What a UnitCard says of its unit's name and health.

#include "battle/looks/card/UnitCard.h"
#include "battle/looks/card/UnitTitles.h"
#include "battle/scene/Users.h"
#include "battle/units/Unit.h"
#include "common/Colours.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"

namespace
{
constexpr const char *ownGreen = "#13DB00", *allyBlue = "#0036FF", *enemyRed = "#BC1201";

/// None: the template's.
const char* BarColourOf(const Unit& unit)
{
    using enum EActorType;
    // A HERO is green in camp E, blue in A and red in other camps, while a BASECAMP is blue for
    // both E and A.
    const bool isOwn = unit.Camp == EBattleCamp::E, isAlly = unit.Camp == EBattleCamp::A;
    switch (unit.ActorType)
    {
    case HERO:
    case WarBeast:
    case SOLDIER:
        return isOwn ? ownGreen : isAlly ? allyBlue : enemyRed;
    case BASECAMP:
        return isOwn || isAlly ? allyBlue : enemyRed;
    case NPC:
    case PARTNER:
        return ownGreen;
    case MONSTER:
    case PET:
    case GUARD:
    case TIMBERPILE:
    case SLGMon:
        return enemyRed;
    default:
        return nullptr;
    }
}

// "Wolf" with the lord "Ann" gives "Wolf(Ann)"; without a lord the brackets go, too.
std::string WithLord(const std::string& name, const std::string& lord)
{
    return lord.empty() ? name : fmt::format("{}({})", name, lord);
}

// NaN marks text that can't be read as a number. With 0 as the fallback, the text "0" would look
// like a failure.
bool IsNumber(const std::string& text) { return !std::isnan(ReadText(text, std::nanf(""))); }

// Null when the bar has no child named Fill; ShowBarColour counts on the template having one.
ZCImage* FillOf(const ZCSlider& bar)
{
    const SceneObject* fill = bar.Object().Find("Fill");
    return fill ? fill->Get<ZCImage>() : nullptr;
}

// These two kinds get the extras: health in figures, and a second bar coloured like the first.
bool IsCommander(const Unit& unit)
{
    return unit.ActorType == EActorType::HERO || unit.ActorType == EActorType::WarBeast;
}
} // namespace

// ---- The name

void UnitCard::SetInfo()
{
    // Runs from AddAction and again from Start, so these steps set text, colour and place outright
    // and don't add to what is there.
    ShowName();
    ShowBarColour();
    if (Owner.ActorType == EActorType::NPC) ShowNpcBar();
}

void UnitCard::ShowName()
{
    using enum EActorType;
    using ZCommonFunction::TranslationString;
    const User& user = *Owner.mUser;
    switch (Owner.ActorType)
    {
    case PLAYER:
        return ShowPlayerName();
    case HERO:
    case WarBeast:
        return SetNameColor(WithLord(user.name, user.userName));
    case SOLDIER:
        return SetNameColor(WithLord(Owner.actorName, user.userName));
    case MONSTER:
    case SLGMon:
        return SetNameColor(Owner.actorName);
    case NPC:
        // An NPC whose name is a mere number is shown without one.
        return SetNameColor(IsNumber(user.name) ? "" : TranslationString(user.name));
    case PET:
        // A nameColor of 1 or more passes 0, which leaves the name plain; otherwise the pet's lv
        // picks the colour.
        return SetPetNameColor(user.nameColor < 1 ? user.lv : 0);
    case GUARD:
    case TIMBERPILE:
        return SetNameColor(TranslationString(DB_MONSTERDBAsset::Instance().GetProperty(Owner.Id).S16_NAME));
    default:
        return SetNameColor("");
    }
}

void UnitCard::SetNameColor(const std::string& name) { F_TextName->SetText(name); }

void UnitCard::ShowPlayerName()
{
    constexpr int32_t againstOtherUnions = 1, againstOtherNations = 2; // whom he may attack
    const User& user = *Owner.mUser;
    const UserPtr own = Users::Instance().GetUser(Users::Instance().EntityId); // a blank one is kept by nobody else
    SetNameColor(user.name);
    // attackModel is that of the player on the card, not the own one. In other modes the label
    // keeps the colour it has.
    if (user.attackModel != againstOtherUnions && user.attackModel != againstOtherNations) return;
    // Two empty union names must not count as a shared union. A foreigner of the own union is
    // green with an attackModel of 1 but red with 2, where the nation alone decides.
    const bool sharesUnion = !user.UniionName.empty() && user.UniionName == own->UniionName;
    const bool isFriend = user.nation == own->nation || (user.attackModel == againstOtherUnions && sharesUnion);
    F_TextName->SetColour(ZCommonFunction::HexToColor(isFriend ? "#23E700" : "#D91C00"));
}

void UnitCard::SetPetNameColor(int lv)
{
    constexpr int coloursRow = 2157;
    const std::string name = WithLord(Owner.actorName, Owner.mUser->masterName);
    const std::vector<std::string>& colours = DB_UISETUPAsset::Instance().GetProperty(coloursRow).Contents;
    if (lv < 1 || colours.empty()) return SetNameColor(name);
    if (name.empty()) return;
    // Values past the end take the last entry: of five entries, lv 3 reads entry 3 and lv 9 entry
    // 4. Entry 0 is reached when the list has just that one.
    const int index = ReadText(colours[std::min(static_cast<size_t>(lv), colours.size() - 1)], 0);
    SetNameColor(ZCommonFunction::ToColor(name, DB_COLOR_STYLEAsset::Instance().GetProperty(index + 1).S255_HEX));
}

void UnitCard::SetTilte() { UnitTitles::Show(Owner); }

// ---- The bars

void UnitCard::ShowBarColour()
{
    const char* hex = BarColourOf(Owner);
    if (!hex) return;
    FillOf(*F_HpSlider)->SetColour(ZCommonFunction::HexToColor(hex));
    if (IsCommander(Owner)) FillOf(*F_MHpSlider)->SetColour(ZCommonFunction::HexToColor(hex));
}

void UnitCard::ShowNpcBar()
{
    const int32_t height = Owner.mUser->u16Showhp; // 0: no bar, 1: at the usual height
    SettingUnitUiShow();
    // Once SetHpHight has begun its placing, PlaceAboveBody adds the height itself. Before that a
    // u16Showhp of 30 puts the card at 110.
    if (height > 1 && !SetRectHigth) F_HpMpObj->SetPosition({0, 80 + static_cast<float>(height)});
}

void UnitCard::SetttingHpStyle(bool isEmey)
{
    if (ZCImage* fill = FillOf(*F_HpSlider))
        ZCommonFunction::SwitchSprite(*fill, isEmey ? "UI2/Common/block" : "UI2/Common/teammate_block");
}

void UnitCard::UpdateHp()
{
    using enum EActorType;
    const EActorType kind = Owner.ActorType;
    if (!Owner.Obj || kind == BOSS || kind == BUILD || kind == MOUNT || kind == Tower) return;
    const int64_t hp = Owner.GetAttr(EAttr::Hp), maxHp = Owner.GetAttr(EAttr::Maxhp);
    // StaysFull stands last in the condition because it changes isFirstHp and lastHp; it must run
    // just for monsters and guards with a maximum. With a maximum of 0 the bar keeps its value,
    // and nothing is divided by 0.
    if (kind == TIMBERPILE || (maxHp != 0 && (kind == MONSTER || kind == GUARD) && StaysFull(hp)))
        F_HpSlider->SetValue(1);
    else if (maxHp != 0)
        F_HpSlider->SetValue(static_cast<float>(hp) / static_cast<float>(maxHp));

    std::string figures;
    // Seven digits at most: 1234567 is written out, while 12500000 becomes 1.25E+07.
    if (IsCommander(Owner)) figures = fmt::format("{:.7G}/{:.7G}", static_cast<float>(hp), static_cast<float>(maxHp));
    // Pets and partners show figures while hurt, so 80 of 100 with an Lv of 5 reads 80/100/5. At
    // full health the empty string wipes the old figures.
    if ((kind == PET || kind == PARTNER) && hp < maxHp)
        figures = fmt::format("{}/{}/{}", hp, maxHp, Owner.GetAttr(EAttr::Lv));
    F_BigTextHp->SetText(figures);

    if (kind == PLAYER && Owner.Camp == EBattleCamp::F) PlayerManager::Send("MainPlayerUpdateHpMpEvent");
    if (kind == PLAYER || IsCommander(Owner)) UpdateMp();
}

// From a lastHp of 100, a health of 120 keeps the bar full and raises lastHp to 120; 110 then
// counts as hurt. After that the answer stays false, healed or not, until AddAction sets the flag
// again.
bool UnitCard::StaysFull(int64_t hp)
{
    isFirstHp = isFirstHp && hp >= lastHp;
    lastHp = hp;
    return isFirstHp;
}

void UnitCard::UpdateMp()
{
    const int64_t maxMp = Owner.GetAttr(EAttr::Maxmp);
    // FindObject switched this bar off, so a unit without a maximum doesn't show it, and the
    // division below can't be by 0.
    if (maxMp < 1) return;
    F_MHpSlider->Object().SetActive(true);
    F_MHpSlider->SetValue(static_cast<float>(Owner.GetAttr(EAttr::Mp)) / static_cast<float>(maxMp));
}
