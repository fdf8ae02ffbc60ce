/*
 * Lets the player choose a hero, see how long his way takes and send him out. OnInit sorts the
 * arguments into target, lord or hero according to the kind of march; ShowTarget then words the
 * window and settles the cell, and ListHeroes gathers who may go and passes the selection to
 * Choose. ShowTarget has to run before ListHeroes, because the travel time is worked out from the
 * cell. Choosing another target, adding carts or a change in a hero's state runs these steps
 * again. The buttons check the selected hero once more before a request is sent.
 */
#include "common/CodeNames.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_HayDeliveryAddGold.h"
#include "protocol/C2F_HeroExpedition.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "trade/TradeRoutes.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/NumberIn.h"
#include "windows/world/MapWindows.h"
#include "world/HeroOrders.h"
#include "world/WorldManage.h"

namespace MapWindows
{
/// Sends a hero out. Takes the kind of march, its target's id (a lord, a hero or a row), its cell, and of a lord's city
/// the barracks id.
class MarchPanel final : public HotfixComponent
{
    using enum MarchType;

    Control<ZCText> F_TargetText{this, "F_TargetText"}, F_TargetWhoText{this, "F_TargetWhoText"};
    Control<ZCText> F_PointText{this, "F_PointText"}, F_PurposeText{this, "F_PurposeText"};
    Control<ZCText> F_HeroHpText{this, "F_HeroHpText"}, F_PlunderText{this, "F_PlunderText"};
    Control<ZCText> F_HaveText{this, "F_HaveText"}, F_MoveTimeText{this, "F_MoveTimeText"};
    Control<ZCText> F_GoTimeText{this, "F_GoTimeText"};
    Control<ZCText> F_NoHero{this, "F_NoHero"}, F_NoSoldiers{this, "F_NoSoldiers"};
    Control<ZCInputField> F_GoleInputField{this, "F_GoleInputField"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &MarchPanel::SetOut};
    Control<ZCommonBt> F_JingQeiDaoDaBtn{this, "F_JingQeiDaoDaBtn", &MarchPanel::ArriveAtOnce};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &MarchPanel::AddCarts};
    Control<ZCommonBt> F_KeCengBtn{this, "F_KeCengBtn"};
    Control<ZCommonBt> F_SceletButton{this, "F_SceletButton", &MarchPanel::ChooseTarget};
    List<HeroRow> F_Hero{this, "F_Hero", &MarchPanel::ShowHero, &MarchPanel::Pick};

    bool OnInit(const Args& args) override
    {
        // Both start out equal; only TargetChosen lets them differ. IsOneOf reads mtype, so it
        // must be set before the next line.
        mtype = wanted = args.Get<MarchType>(0, MarchType{});
        // The second argument means different things: for Plunder an id of 42 goes into uid, for
        // BarracksMoveCity into onlyHero, and for other kinds into monId.
        const bool isToALord = IsOneOf({PayAVisit, HelpCityDefence, Reconnoitre, Plunder});
        (isToALord ? uid : mtype == BarracksMoveCity ? onlyHero : monId) = args.Get<int64_t>(1, 0);
        cell = {args.Get<int32_t>(2, 0), args.Get<int32_t>(3, 0)};
        // Only a fifth argument replaces monId; without one it keeps what was just stored. A
        // lord's barracks therefore leaves both uid and monId set, which ShowTarget goes by.
        monId = args.Get<int64_t>(4, monId);
        Debuge::LogError(fmt::format("{} x={} y={}", static_cast<int32_t>(mtype), cell.x, cell.y));
        return true;
    }

    bool AddResEvent() override
    {
        On("F2C_HayDeliveryAddGold", &MarchPanel::CartsAdded);
        On("UpdatePlayerHeroState", &MarchPanel::ListHeroes); // one has set out, or is back
        On("WorldMapExpeditionEvent", &MarchPanel::TargetChosen);
        return true;
    }

    bool AddAction() override
    {
        SetHint(this, *F_KeCengBtn,
                [] { return Say("增加一辆运粮车,可多携带5000军粮，使用前请确保城内粮食是否足够"); });
        ShowTarget();
        ListHeroes();
        return true;
    }

    bool IsOneOf(std::initializer_list<MarchType> types) const { return std::ranges::count(types, mtype) > 0; }
    // Relies on the miracle kinds standing side by side in MarchType, from MassAttackMiracle to
    // MassDefenseMiracleTower; another kind put between them would count as a miracle too.
    bool IsToMiracle() const { return mtype >= MassAttackMiracle && mtype <= MassDefenseMiracleTower; }
    const MonsterProperty& Monster() const { return MonsterAsset::Instance().GetProperty(static_cast<int32_t>(monId)); }

    /// Keys of the texts, or texts.
    struct Wording
    {
        // Fields left out keep their defaults, and button follows the purpose actually given.
        // {"1391"} thus has 1837 for both, while an expedition that gives only "1839" as purpose
        // has 1839 on the button as well. For that, purpose must be declared before button.
        std::string target = "1836", who = "1838", purpose = "1837", button = purpose;
    };

    const City_TradeProperty& Site() const
    {
        return City_TradeAsset::Instance().GetProperty(static_cast<int32_t>(monId));
    }

    // Picks the texts by the kind of march. Monster and Site look up monId in different tables, so
    // each case may only use the one that fits its kind.
    Wording Words() const
    {
        // clang-format off
        switch (mtype)
        {
        case CityInMonster:           return {Monster().name, Monster().name};
        case WorldAttMon:
        case MassNestBoss:
        case ApeBoss:                 return {Monster().name, Say("野外，兵力{0}", {StrengthOf(Monster().mon_ids)})};
        case MassAttackMiracle:       return {"1836", Site().name, "1840", "1841"};
        case MassDefenseMiracle:      return {"1836", Site().name, "1844", "1845"};
        case MassAttackMiracleTower:  return {"1836", Site().name, "1842", "1843"};
        case MassDefenseMiracleTower: return {"1836", Site().name, "1846", "1847"};
        case PayAVisit:               return {"1391"};
        case ResGather:               return {"1848"};
        case HelpCityDefence:         return {"1849"};
        case Reconnoitre:             return {"1850"};
        case Plunder:                 return {"1851"};
        case BarracksMoveCity:        return {"回城", Me().cityName};
        case SummonBarracks:          return {"召集"};
        case BuildBarracks:           return {"1836", "1838", "建造营寨：20万金币", "1837"};
        case Expedition:
            // Without a chosen target there is no row to read, so the text asks for one instead.
            if (monId < 1) return {"请选择本国占领的奇迹或本国已开启的驿站!", "", "1839"};
            return {Site().name, ZCommonFunction::GetNationName(Site().nation), "1839"};
        default:                      return {};
        }
        // clang-format on
    }

    /// Who sends him to a nest names its row in place of the cell.
    Vector2Int Goal() const
    {
        if (mtype != MassNestBoss) return cell;
        // The row's place is used only when it has exactly two numbers; otherwise the cell passed
        // in stands.
        const auto& pos = Monster().pos;
        return pos.size() == 2 ? Vector2Int{pos[0], pos[1]} : cell;
    }

    void ShowTarget()
    {
        // Miracles and expeditions take their cell from the table, whatever the caller passed. An
        // expedition without a target has no row yet and keeps its cell.
        if (IsToMiracle() || (mtype == Expedition && monId > 0)) cell = {Site().x, Site().y};
        const Wording words = Words();
        F_TargetText->SetKey(words.target);
        // With both ids set, the target is a lord's barracks and is looked up by monId; a lord
        // alone is looked up by his uid.
        const bool isToBarracks = mtype == SummonBarracks || (uid != 0 && monId != 0);
        const auto city = CityManage::Instance().GetMapCity(isToBarracks ? monId : uid);
        // If the map knows no such city, the wording's own text is shown instead.
        F_TargetWhoText->SetText(city ? city->cityName : Say(words.who));
        // A cell of 0, 0 means that no place is known, so the line is hidden. Only CityInMonster
        // shows it anyway, with a fixed text in place of coordinates.
        F_PointText.SetActive(Goal() != Vector2Int{} || mtype == CityInMonster);
        F_PointText->SetText(CellText(Goal().x, Goal().y));
        if (mtype == CityInMonster) F_PointText->SetKey("2066");
        F_PurposeText->SetKey(words.purpose);
        F_SafariBtn->setName(Say(words.button));
        F_JingQeiDaoDaBtn.SetActive(!IsOneOf({CityInMonster, WorldAttMon, MassNestBoss, Expedition, ResGather}));
        F_SceletButton.SetActive(mtype == Expedition || IsToMiracle());
    }

    bool MayGo(const HeroInfo& hero) const
    {
        // Going back from barracks concerns one given hero, so everyone else is left out and his
        // state isn't looked at here.
        if (mtype == BarracksMoveCity) return hero.id == onlyHero;
        // A hero who already stands at the nest has no way to go and isn't offered.
        const bool isThere = mtype == MassNestBoss && Vector2Int{hero.x, hero.y} == Goal();
        return CanSetOut(HeroState{hero.state}, mtype) && !isThere;
    }

    bool IsTooWeak(const HeroInfo& hero) const
    {
        return IsOneOf({WorldAttMon, MassNestBoss}) && hero.lv < Monster().level;
    }

    void ListHeroes()
    {
        // The sorted list is a new one, so dropping and moving heroes doesn't touch the player's
        // records.
        heroes = ByQuality(CityManage::Instance().mHeroInfoList);
        std::erase_if(heroes, [this](const auto& hero) { return !MayGo(*hero); });
        // Moves those below the monster's level to the end, with both groups still in order of
        // quality. Against level 10, heroes of levels 8, 12 and 11 in that order become 12, 11, 8.
        // The weak ones stay visible, and Refusal stops them.
        std::ranges::stable_partition(heroes, [this](const auto& hero) { return !IsTooWeak(*hero); });
        F_NoHero.SetActive(heroes.empty());
        F_NoHero->SetKey(HeroRules::WhyNobodyIsFree());
        // Set only the first time. If the picked hero drops out later, PlaceOf falls back to the
        // first row while picked still remembers him, so he is selected again when he returns.
        if (picked == 0 && !heroes.empty()) picked = heroes.front()->id;
        Choose(PlaceOf(heroes, picked)); // also once he is back from a raid into which he was called
    }

    void ShowHero(int32_t row, HeroRow& item)
    {
        item.Show(*heroes[row]).SetNote(Say("兵力:{0}", {SoldiersOf(*heroes[row])})).SetChosen(row == index);
    }

    static int64_t SoldiersOf(const HeroInfo& hero)
    {
        int64_t soldiers = 0;
        for (const auto& stack : hero.Soldiers) soldiers += stack->numble;
        return soldiers;
    }

    static int64_t LoadOf(const HeroInfo& hero)
    {
        int64_t load = 0;
        for (const auto& stack : hero.Soldiers) load += HeroRules::LoadOf(stack->soldierId, stack->numble);
        return load;
    }

    // Only a tap by the player changes picked; Choose alone moves the selection without forgetting
    // whom he wanted.
    void Pick(int32_t row)
    {
        picked = heroes[row]->id;
        Choose(row);
    }
    void Choose(int32_t row)
    {
        index = row;
        F_Hero->Refurbish(static_cast<int32_t>(heroes.size()));
        // Stands in when the list is empty, so the lines below can read a hero without testing
        // each time. It must live as long as the reference to it.
        const HeroInfo nobody;
        const HeroInfo& hero = heroes.empty() ? nobody : *heroes[index];
        // The limit is 500,000 plus what was added, so 5,000 extra gives 505,000. The sum is made
        // in 64 bits so that it can't overflow.
        F_HaveText->SetText(Say("身上携带金币:") + Number(hero.food) + "/" + Number(int64_t{hero.addFood} + 500'000));
        const std::string health = Number(hero.curHp) + "/" + Number(hero.totalHp);
        F_HeroHpText->SetText(heroes.empty() ? "" : Labelled("2096", health));
        F_PlunderText->SetText(Number(LoadOf(hero)));
        F_TroopsContent->Show(hero);
        // A hero without soldiers gets a notice in place of the troop slots; with no hero at all
        // the slots stay.
        const bool isBare = !heroes.empty() && SoldiersOf(hero) == 0;
        F_TroopsContent.SetActive(!isBare);
        F_NoSoldiers.SetActive(isBare);
        ShowTime(hero);
    }

    /// How far he has to go; empty where only the server knows.
    void ShowTime(const HeroInfo& hero)
    {
        const bool isAtOnce = IsOneOf({CityInMonster, Expedition});
        // Both texts are emptied first, so an early return doesn't leave the times of the hero
        // chosen before.
        F_MoveTimeText->SetText("");
        F_GoTimeText->SetText("");
        if (heroes.empty() || (!isAtOnce && Goal() == Vector2Int{})) return;
        // A hero with a 0 in either coordinate isn't out on the map, so his way is measured from
        // the player's main city.
        const Vector2 from = hero.x == 0 || hero.y == 0 ? WorldManage::CellToWorld(Me().x, Me().y)
                                                        : WorldManage::CellToWorld(hero.x, hero.y);
        // Ten seconds for each unit of distance in the world, cut to whole seconds: 12.34 units
        // take 123.
        const auto way = static_cast<int64_t>((WorldManage::GetMapTileToWorld(Goal()) - from).Length() * 2 * 5);
        const int64_t seconds = isAtOnce ? 0 : way, arrival = ZCommonFunction::GetNetworkTime() + seconds;
        F_MoveTimeText->SetText(Words::Labelled("1853", Duration(seconds)));
        F_GoTimeText->SetText(
            Words::Labelled("到达时间", isAtOnce ? Say("1852") : ZCommonFunction::StampToTimesFormats(arrival)));
    }

    /// Why he can't set out; empty when he can.
    std::string Refusal() const
    {
        // Must come first, as the next line reads the selected hero. The texts returned are mostly
        // keys, which Tip gets as they are.
        if (heroes.empty()) return HeroRules::WhyNobodyIsFree();
        const HeroInfo& hero = *heroes[index];
        if (IsTooWeak(hero)) return "1835";
        if (mtype == Expedition && monId <= 0) return "1833";
        // The list was filtered when it was made, but a hero's state is tested again at the tap
        // because it may have changed since.
        return CanSetOut(HeroState{hero.state}, mtype) ? "" : "1834";
    }
    /// Says why not.
    bool CanGo() const
    {
        const std::string refusal = Refusal();
        if (!refusal.empty()) Tip(refusal);
        return refusal.empty();
    }

    // An empty field or text that isn't a number counts as 0, and so does a negative number such
    // as -5.
    int32_t Carried() const { return std::max(NumberIn(F_GoleInputField->Text()).value_or(0), 0); }

    // Fills either kind of march request, as both have the same fields. It reads the selected
    // hero, so callers must pass CanGo first, which fails on an empty list.
    template <class Request>
    Request Order() const
    {
        const HeroInfo& hero = *heroes[index];
        // The cell sent is the stored one, not Goal, and the kind is mtype, which may differ from
        // wanted. cityId is the barracks he leaves when he goes home, otherwise the target.
        return {.heroId = hero.id,
                .x = cell.x,
                .y = cell.y,
                .inputFood = Carried(),
                .type = static_cast<int32_t>(mtype),
                .cityId = mtype == BarracksMoveCity ? hero.barracksId : monId,
                .playerUid = uid};
    }

    void SetOut()
    {
        if (!CanGo()) return;
        // An expedition has a message of its own, which names the target by id and carries no
        // cell.
        if (mtype != Expedition) return CloseAllOnceAgreed(ZCommonFunction::Send(Order<C2F_HeroMoveTargetPos>()));
        CloseAllOnceAgreed(ZCommonFunction::Send(
            C2F_HeroExpedition{.heroId = heroes[index]->id, .inputFood = Carried(), .cityId = monId}));
    }

    void ArriveAtOnce()
    {
        if (!CanGo()) return;
        // The order is built before the question about the item and held by value, so a later
        // change of hero or gold in the window doesn't alter what is sent.
        AskForItem(this, ItemKind::Swiftness,
                   [this, order = Order<C2F_MarchPreciseMove>()] { CloseAllOnceAgreed(ZCommonFunction::Send(order)); });
    }

    void AddCarts()
    {
        if (heroes.empty()) return void(Tip(HeroRules::WhyNobodyIsFree()));
        // Keeps the hero's id and not his row, since the list may be made anew while the player is
        // still choosing the number.
        AskForItems(this, ItemKind::HayCart, [id = heroes[index]->id](int32_t, int32_t count)
                    { ZCommonFunction::Send(C2F_HayDeliveryAddGold{.heroId = id, .num = count}); });
    }

    void CartsAdded()
    {
        Tip("使用成功");
        // The hero's load limit may have changed, so the window is drawn again; the picked hero
        // stays selected.
        ShowTarget();
        ListHeroes();
    }

    void ChooseTarget() { Open("UIPanel/QPH/WorldMapPanel", {UseMapType::Expedition}); }

    void TargetChosen(const Args& args)
    {
        // Has to come before the next line, because Site looks up the row by monId.
        monId = args.Get<int32_t>(0);
        // Going back to wanted matters when the player changes his mind: a window opened for
        // MassAttackMiracle turns into an Expedition for a post house, and into MassAttackMiracle
        // again once a miracle is chosen.
        mtype = Site().type == kPostHouse ? Expedition : wanted;
        ShowTarget();
        ListHeroes();
    }

    MarchType mtype{}, wanted{}; // to a post house leads another kind than the window was opened for
    int64_t monId = 0, uid = 0, onlyHero = 0;
    Vector2Int cell;
    std::vector<std::shared_ptr<HeroInfo>> heroes; // who may go
    // A place in heroes, so it holds only until ListHeroes makes the list anew and sets it again
    // through Choose.
    int32_t index = 0;
    int64_t picked = 0; // the hero, who may be busy for a while
};
PANEL(MarchPanel)
} // namespace MapWindows
