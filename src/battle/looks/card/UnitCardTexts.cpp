// What comes and goes on a UnitCard: the texts of blows and skills, and a player's faces.

#include "battle/looks/card/SaDiaoFace.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/units/Unit.h"
#include "common/Colours.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "engine/time/Time.h"
#include "framework/ZEngineManager.h"

void UnitCard::RisingText::Show(std::string text)
{
    label->SetText(std::move(text));
    // A text under way keeps its height when its words change; one at rest starts again from the
    // bottom.
    if (!std::exchange(isFlying, true)) risen = 0;
    label->Object().SetPosition(start + Vector2{0, risen});
}

void UnitCard::RisingText::Step()
{
    if (!isFlying) return;
    risen += Time::DeltaSeconds() * speed;
    label->Object().SetPosition(start + Vector2{0, risen});
    // The damage text covers its 50 at a speed of 25, and the skill text its 40 at 20, so both
    // last about 2 seconds if not pulled back.
    isFlying = risen <= way;
    if (!isFlying) label->SetText("");
}

void UnitCard::Update()
{
    damageText.Step();
    skillText.Step();
}

void UnitCard::FlyUITxt(int, int64_t damage)
{
    const std::string text = damage == 0 ? ZCommonFunction::TranslationString("闪避") : fmt::format("-{}", damage);
    // From 30 it goes back to 20, and from 4 to 0, as the floor keeps it from sinking below its
    // start. This must come before Show, which places the label by risen.
    damageText.risen = std::max(damageText.risen - 10, 0.0f); // each blow pulls it back a little
    damageText.Show(ZCommonFunction::ToColor(text, Owner.Camp == EBattleCamp::E ? "#E30500" : "#FFFFFF"));
}

void UnitCard::FlySkillUITxt(int itemid)
{
    const DB_ITEMDBProperty* item = itemid != 0 ? DB_ITEMDBAsset::Instance().Find(itemid) : nullptr;
    if (!item) return;
    const std::string text =
        ZCommonFunction::TranslationString("使用技能：") + ZCommonFunction::TranslationString(item->S16_NAME);
    skillText.Show(ZCommonFunction::ToColor(text, Owner.Camp == EBattleCamp::E ? "#FFFFFF" : "#FF00DA"));
}

void UnitCard::LoadFace()
{
    if (Owner.ActorType != EActorType::PLAYER || SaDiaoFaceObj) return;
    const auto hang = [this](SceneObject* bubble)
    {
        if (!bubble) return;
        // The bubble comes later, when the card's object may be gone or another load may have
        // brought a face; the late one is then destroyed.
        if (!F_HpMpObj || SaDiaoFaceObj) return bubble->Destroy();
        bubble->SetParent(&*F_HpMpObj);
        bubble->SetPosition({-86, 0});
        SaDiaoFaceObj = bubble->Get<SaDiaoFace>();
    };
    ZEngineManager::CreateObjectAsync("Model/Unit/Parts/SaDiaoFace", hang, this);
}

void UnitCard::UseFace(Key key)
{
    // A face asked for before the bubble has come is dropped, not kept for later.
    if (!SaDiaoFaceObj) return;
    SaDiaoFaceObj->Object().SetActive(true);
    SaDiaoFaceObj->SetFace(key);
}
