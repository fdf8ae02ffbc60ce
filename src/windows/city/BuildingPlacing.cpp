/*
 * Carries one placing from the choice of a building to the last copy of it. BeginPlacing opens the
 * bar and puts a ghost on the map through Offer and CreateBuild, and Update then keeps the advice
 * and the OK button current. OK, a tap and a dragged rectangle all end in BuildAt, which builds
 * and then decides whether the ghost stays, turns or goes. BuildAt may clear buildPro, so whoever
 * calls it must not rely on that pointer afterwards.
 */
#include "windows/city/BuildingItemPanel.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/construction/Construction.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "engine/Failures.h"
#include "engine/Random.h"
#include "records/tables/World.h"
#include "save/RoleManager.h"
#include "ui/controls/GreyItem.h"

// The bar of the build menu with which a building is placed.

using ZCommonFunction::TranslationString;

namespace
{
/// Houses come in two looks, so that a street isn't all the same.
bool IsOtherLookNext(const buildingProperty& pro)
{
    // The kind is tested first, so other buildings don't change their look this way.
    return pro.Is(BuildingKind::House, BuildingKind::Mansion) && Random::Range(0, 2) == 0;
}

bool HasRoad(const buildingProperty& pro, std::optional<Vector2> place)
{
    // True at once where is_way isn't 1. For the rest, having no place counts as having no road.
    return pro.is_way != 1 || (place && Site::TouchesRoad(*place, pro));
}
} // namespace

void BuildingItemPanel::BeginPlacing(const BuildMenu::BuildingData& item)
{
    const buildingProperty& pro = *item.pro;
    F_HintBg.SetActive(false); // the card covers the bar
    F_BeginCreate.SetActive(true);
    F_RotateBtn.SetActive(pro.is_rotate > 0);
    F_KSToggle.SetActive(pro.speed_create > 0);
    // Update looks at the switch alone, not at speed_create, so a hidden switch has to be off as
    // well.
    if (pro.speed_create < 1) F_KSToggle->SetOn(false);
    neighbour = item.citypro ? item.citypro->ID32() : 0;

    const buildingProperty* other = IsOtherLookNext(pro) ? BuildMenu::GetTheSameBuild(pro) : nullptr;
    // A river bridge gets up to three rounds: the chosen one, then those of its item_type, and if
    // none fits the chosen one again. Without that last Offer the bar would be left with whichever
    // bridge was tried last.
    if (!Offer(other ? *other : pro) && pro.Is(BridgeKind::OverRiver) && !OfferBridgeThatFits()) Offer(pro);
    Construction::ShowGridLines(true);
    RoleManager::Instance().mCreatePattern = CreatePattern::Other;
}

/// Shows it where it may stand. False where there is no such place around.
bool BuildingItemPanel::Offer(const buildingProperty& pro)
{
    CreateBuild(pro);
    // Turn keeps the ghost's place, so the second check is for the same spot seen the other way.
    // If that fails too, the turned form stays on show.
    if (pro.is_rotate > 0 && !Construction::IsAllowed()) Turn(); // a bridge over what runs the other way
    return Construction::IsAllowed();
}

/// Each is as long as one river is wide.
bool BuildingItemPanel::OfferBridgeThatFits()
{
    // The Offer before this has set buildPro. Each Offer in the loop changes it, but the list is
    // fetched only once, by the item_type of the first.
    for (const BuildMenu::BuildingData& item : BuildMenu::ItemsOf(buildPro->item_type))
        if (item.pro->Is(BridgeKind::OverRiver) && Offer(*item.pro))
        {
            DialogManager::ShowTips(TranslationString("这条河正好架{0}。", {TranslationString(item.pro->name)}));
            return true;
        }
    return false;
}

void BuildingItemPanel::CreateBuild(const buildingProperty& pro, std::optional<Vector2> world)
{
    buildPro = &pro;
    Construction::Begin(pro, world);
    const std::string price = Price::Told(Price::Of(pro));
    F_MoveTxt->SetText(TranslationString("89") + "  " + BuildMenu::NameOf({&pro}) +
                       (price.empty() ? "" : "  (" + price + ")"));
}

void BuildingItemPanel::Turn()
{
    // Does nothing for a building without a counterpart. The ghost's place is read before
    // CreateBuild begins the new one, so the turned building takes over the old spot.
    if (const buildingProperty* turned = buildPro ? BuildMenu::GetTheSameBuild(*buildPro) : nullptr)
        CreateBuild(*turned, Construction::GhostPlace());
}

void BuildingItemPanel::SwitchQuickBuild(bool isOn)
{
    // With the camera held, a drag can open a rectangle instead of moving the map. Cancel drops
    // one that was begun under the old setting.
    Construction::HoldCamera(isOn);
    area.Cancel();
}

/// How it is placed, and where.
std::string BuildingItemPanel::Help() const
{
    // The first case that holds wins: quick mode, then building by tap. The hint about the switch
    // appears only if the building has no help of its own.
    const std::string where = Construction::HelpOf(*buildPro);
    if (F_KSToggle->IsOn()) return TranslationString("拖动可铺一片。") + where;
    if (buildPro->click_create > 0) return TranslationString("点击地面可直接创建 ") + where;
    return where.empty() && buildPro->speed_create > 0 ? TranslationString("勾选“成片建造”后拖动，可铺一片。") : where;
}

void BuildingItemPanel::Update()
{
    // Limits one drag: of 300 empty cells, 100 are tried and the rest are dropped, as Step hands
    // out its cells only once. Occupied cells don't count.
    constexpr int32_t mostAtOnce = 100;
    if (!buildPro) return;
    ZCommonFunction::Refuse(F_ConfirmButton.Object(), Construction::Refusal(*buildPro));
    F_MoveTxts->SetText(Construction::Advice(*buildPro, Help()));
    if (!F_KSToggle->IsOn()) return;
    int32_t tried = 0;
    // IsEmpty is asked cell by cell, because a building just placed may cover the next ones. If
    // BuildAt has closed the bar, its next call finds buildPro null and ends the loop.
    for (const Vector2 cell : area.Step())
        if (Site::IsEmpty(cell) && (!BuildAt(cell) || ++tried == mostAtOnce)) break;
}

void BuildingItemPanel::BeginCreateBuild()
{
    // Once the run is laid, OK closes the bar and builds nothing more.
    if (buildPro && Construction::IsRunLaid(*buildPro)) return CloseCreateBtn();
    if (const std::optional<Vector2> place = Construction::GhostPlace()) BuildAt(*place);
}

void BuildingItemPanel::BuildOnTap(const Args& args)
{
    const auto cell = args.Get<Vector2>(0);
    // A tap on an occupied cell is ignored without a message.
    if (!buildPro || buildPro->click_create != 1 || !Site::IsEmpty(cell)) return;
    const std::string lack = BuildingRules::LackAt(*buildPro, cell);
    if (lack.empty()) return void(BuildAt(cell));
    // He may have missed the road by a cell. There it waits for his OK.
    Construction::MoveGhost(cell);
    DialogManager::ShowTips(lack);
}

void BuildingItemPanel::OnBuiltByServer()
{
    LoadBuildItem();
    Construction::LeavePlace();
}

/// False when there is no use in trying another cell.
bool BuildingItemPanel::BuildAt(Vector2 cell)
{
    if (!buildPro) return false;
    // Checked for each building anew, since the ones before it in a drag may have used up what
    // this one needs.
    if (const Price::Verdict verdict = BuildMenu::IsMeetBuild(*buildPro); !verdict.ok)
    {
        DialogManager::ShowTips(verdict.message);
        return false;
    }
    try
    {
        // CreateBuild is given no place, so the ghost has to stand on the cell first.
        Construction::MoveGhost(cell);
        if (!Construction::CanTradeWith(*buildPro, neighbour)) return false;
        // A cell where nothing was built is no reason to stop. The answer is true, so a drag goes
        // on with its next cell.
        if (!Construction::CreateBuild(*buildPro, neighbour)) return true;
        // Decides what follows a success. A single building, or one that has reached its number,
        // closes the bar. So does one that needs a road if this cell had it and the ghost's new
        // place doesn't.
        if (!BuildMenu::ComesInNumbers(*buildPro) || BuildMenu::IsFull(*buildPro))
            CloseCreateBtn();
        else if (HasRoad(*buildPro, cell) && !HasRoad(*buildPro, Construction::GhostPlace()))
        {
            CloseCreateBtn(); // or his next OK would waste one
            DialogManager::ShowTips("路边没有空地了，先接着修路。");
        }
        else if (IsOtherLookNext(*buildPro))
            Turn();
        return true;
    }
    catch (const std::exception& failure)
    {
        Failures::Report(failure.what());
        // Cleared before closing, so that a later tap or Update doesn't try the same building
        // again.
        buildPro = nullptr;
        Close();
        return false;
    }
}

void BuildingItemPanel::CloseCreateBtn()
{
    buildPro = nullptr;
    F_KSToggle->SetOn(false);
    F_BeginCreate.SetActive(false);
    Construction::End();
}
