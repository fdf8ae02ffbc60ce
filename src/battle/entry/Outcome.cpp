/*
 * Turns the stored result of a battle into what a report shows: title, gains, items, and the name
 * and picture of the group that was fought. Nearly every method branches on Kind, which decides
 * the config table and the wording. The functions only read event and details, so both have to be
 * filled first, and they can be called in any order.
 */
#include "battle/entry/Outcome.h"

#include "common/ServerTexts.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"

namespace
{
bool IsAboutMiracle(EventState kind) { return kind == EventState::Miracle || kind == EventState::MiracleTower; }

std::string Fragments(const WarBeastBossProperty& boss)
{
    std::string lines;
    // A colour without fragments gets no line, and the break is put only between lines: counts of
    // 2, 0, 1 and 0 give two lines with one break.
    for (const auto& [text, count] : {std::pair{"获得了{0}个白色碎片。", boss.fragment1},
                                      {"获得了{0}个蓝色碎片。", boss.fragment2},
                                      {"获得了{0}个紫色碎片。", boss.fragment3},
                                      {"获得了{0}个橙色碎片。", boss.fragment4}})
        if (count > 0) lines += (lines.empty() ? "" : "\n") + ZCommonFunction::TranslationString(text, {count});
    return lines;
}

template <class Table>
std::string NameIn(int32_t id)
{
    const auto* row = Table::Instance().Find(id);
    return row ? ZCommonFunction::TranslationString(row->name) : "";
}
} // namespace

const char* NameOfOutcome(int32_t contest)
{
    constexpr const char* names[] = {"平局", "胜利", "失败"};
    // 0 is a draw, 1 a victory and 2 a defeat. Anything else, such as 3 or -1, gives null, which
    // the caller has to check.
    return contest >= 0 && contest < std::ssize(names) ? names[contest] : nullptr;
}

int32_t Outcome::CampOf(int64_t uid) const
{
    const auto hero = std::ranges::find(details.heroDatas, uid, &ZModel::SLGHeroData::uid);
    // 0 is also a real camp to Title, so a player without a hero here reads the result as camp 0
    // does.
    return hero == details.heroDatas.end() ? 0 : hero->camp;
}

const char* Outcome::Title(int32_t camp) const
{
    // Both sides of the comparison are truth values. After a victory camp 0 reads of a victory and
    // camp 1 of a defeat; if it wasn't won, which includes a draw, it is the other way round.
    if (IsAboutMiracle(Kind())) return IsWon() == (camp == 0) ? "胜利" : "失败"; // told as camp 0 sees it
    return NameOfOutcome(event.contest);
}

std::string Outcome::Gains() const
{
    using enum EventState;
    using ZCommonFunction::TranslationString;
    const EventState kind = Kind();
    // A glory door battle without experience isn't reported here and runs on to the checks below.
    if (kind == Arena || kind == Monster || kind == ApeBoss || (kind == GloryDoorWaring && details.exp != 0))
        return TranslationString("英雄获得经验{0}。", {details.exp});
    if (kind == EncircleCity) return TranslationString("获得公会币{0}。", {details.exp});
    if (kind == ExtremityChallenge)
        return ZCommonFunction::TranslationChamgeString("获得勇气点数{0},\\n获得无畏勋章{1}",
                                                        {details.exp, details.exp1});
    // The row is looked up before the kind is known, so an id that happens to match in another
    // kind of battle must be ruled out by the rest of the condition.
    if (const auto* boss = WarBeastBossAsset::Instance().Find(details.proId);
        boss && kind == WarBeastChallenge && IsWon())
        return Fragments(*boss);
    // Only the first item is read as the loss, hence the check that there is one.
    if (kind == DePlunder && !details.itemDatas.empty())
        return TranslationString(event.report) + TranslationString("被掠走{0}金币。", {details.itemDatas[0].num});
    // The range from Plunder to WarPlunder rests on the order of EventState, so a kind inserted
    // there would show the server's report too.
    const bool hasReport = IsAboutMiracle(kind) || kind == Intercept || (kind >= Plunder && kind <= WarPlunder);
    return hasReport ? TranslationString(event.report) : "";
}

std::vector<IdNum> Outcome::ItemsOf(int64_t heroId) const
{
    std::vector<IdNum> items;
    // Items with hero id 0 belong to no hero, so asking for hero 0 must not collect them.
    for (const ZModel::SlgItemData& item : details.itemDatas)
        if (heroId != 0 && item.heroId == heroId) items.push_back({item.itemId, item.num});
    const auto* boss = WarBeastBossAsset::Instance().Find(details.proId);
    // These prizes don't depend on heroId. Whoever adds up the items of several heroes would count
    // them once for each.
    if (boss && Kind() == EventState::WarBeastChallenge && IsWon())
        for (const Params& prize : boss->awardes) items.push_back({prize.param_0, prize.param_1});
    return items;
}

std::string Outcome::NameOfGroup(int32_t proId, bool withLevel) const
{
    using enum EventState;
    const EventState kind = Kind();
    if (IsAboutMiracle(kind)) return NameIn<City_TradeAsset>(proId);
    if (kind == WarBeastChallenge) return NameIn<WarBeastBossAsset>(proId);
    if (kind == GloryDoorWaring) return NameIn<GloryDoortBossAsset>(proId);
    const auto* monster = MonsterAsset::Instance().Find(proId);
    // The kind is checked as well as the row, since an id of another kind of battle may match a
    // monster by chance. Then the title that the server sent is used, and withLevel has no effect.
    if (!monster || (kind != Monster && kind != NestBoss && kind != ApeBoss))
        return ZCommonFunction::ServerText(event.title);
    return NameIn<MonsterAsset>(proId) + (withLevel ? " Lv" + std::to_string(monster->level) : "");
}

std::string Outcome::PictureOfGroup(int32_t proId) const
{
    using enum EventState;
    const EventState kind = Kind();
    // Each table is asked only for its own kinds, so an equal id in the other can't bring a wrong
    // picture.
    const auto* beast = kind == WarBeastChallenge ? WarBeastBossAsset::Instance().Find(proId) : nullptr;
    if (beast) return "UI2/Image/" + beast->icon;
    const bool isMonster = kind == Monster || kind == NestBoss || kind == ApeBoss;
    const auto* monster = isMonster ? MonsterAsset::Instance().Find(proId) : nullptr;
    return monster ? "UI2/Image/" + monster->image : "";
}
