/*
 * Runs the build menu from the row of tabs to the choice of a building. LoadBuild opens a tab,
 * LoadBuildItem fills `items`, and ShowItem draws a row for each, wiring it to show the card by a
 * long press or by hovering. Choose then starts the placing if the rules allow it. Rows know their
 * building only by its index in `items`, which events may reload at any time. What OnInit changes
 * in the city's view is undone by Clear.
 */
#include "windows/city/BuildingItemPanel.h"

#include "city/buildings/Site.h"
#include "city/construction/Construction.h"
#include "common/DialogManager.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/Platform.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

PANEL(BuildingItemPanel)

bool BuildingItemPanel::OnInit(const Args&)
{
    Construction::ShowHarvestIcons(false);
    RoleManager::Instance().SetGamePattern(GamePattern::CraterPattern);
    return true;
}

bool BuildingItemPanel::AddResEvent()
{
    // Both events can change what may be built, so the open tab is listed anew.
    for (const char* event : {"BeginBuilding", "ChapterUpLv"}) On(event, &BuildingItemPanel::LoadBuildItem);
    On("F2C_CreateUnionBuild", &BuildingItemPanel::OnBuiltByServer);
    On("ClickCreateBuildEvent", &BuildingItemPanel::BuildOnTap);
    return true;
}

bool BuildingItemPanel::AddAction()
{
    F_BtnGroup->ReplaceAll();
    ShowTabs();
    EachFrame(&BuildingItemPanel::Update);
    return true;
}

void BuildingItemPanel::Clear()
{
    Construction::End();
    Construction::ShowHarvestIcons(true);
    RoleManager& roles = RoleManager::Instance();
    // The pattern is put back only if it is still the one set in OnInit, so that a pattern set by
    // something else in the meantime isn't overwritten.
    if (roles.mGamePattern == GamePattern::CraterPattern) roles.SetGamePattern(GamePattern::CityPattern);
}

void BuildingItemPanel::ShowTabs()
{
    F_TypeItem.SetActive(true);
    F_BuildItem.SetActive(false);
    // Going back to the tabs also ends a placing that is under way.
    if (buildPro) CloseCreateBtn();
}

void BuildingItemPanel::ShowTab(int32_t tab, Tab& row)
{
    // The trading post tab doesn't depend on ItemsOf, only on not being at a union farm. The other
    // tabs are hidden when empty, and the union's tab also outside a union farm.
    const bool isOffered = tab == BuildMenu::tradingPostTab ? !Site::IsUnionFarm() : !BuildMenu::ItemsOf(tab).empty();
    row.Object().SetActive(isOffered && (tab != BuildMenu::unionTab || Site::IsUnionFarm()));
    row.S_SelectTypeBtn->setName(BuildMenu::NameOfTab(tab));
}

void BuildingItemPanel::LoadBuild(int32_t tab)
{
    currType = tab;
    F_TypeItem.SetActive(false);
    // Must be active before LoadBuildItem, which returns at once otherwise and would leave the
    // last tab's buildings.
    F_BuildItem.SetActive(true);
    F_SelectTypeIcon->SetSprite(F_BtnGroup->GetValue(tab)->S_Icon->GetSprite());
    F_SelectTypeBtn->setName(BuildMenu::NameOfTab(tab));
    LoadBuildItem();
    RectTransform atStart = *F_Items->Rect();
    // Back to the start, or the new tab would open at the place the last one was scrolled to.
    atStart.SetAnchoredPosition({});
    F_Items->SetRect(atStart);
}

void BuildingItemPanel::LoadBuildItem()
{
    // The events can come while only the tabs are shown, when there is no list to fill.
    if (!F_BuildItem->IsActiveSelf()) return;
    items = BuildMenu::ItemsOf(currType);
    F_Item->Refurbish(std::ssize(items));
    F_Nothing.SetActive(items.empty());
}

void BuildingItemPanel::ShowItem(int32_t index, Item& row)
{
    const BuildMenu::BuildingData& item = items[index];
    const buildingProperty& pro = *item.pro;
    const bool isLocked = BuildMenu::IsLocked(item);
    // -1 means that no count is shown, as for locked buildings and those with a `citypro`. The
    // surcharge mark below depends on it too.
    const int32_t most =
        isLocked || item.citypro ? -1 : BuildMenu::MaxBuildCount(pro, CityManage::Instance().mUserData.lv);
    ZCommonFunction::SwitchSprite(*row.S_Icon, fmt::format("UI2/Ico/{}/{}", pro.type, pro.ico));
    ZCommonFunction::ChangeGrey(&*row.S_Icon, isLocked);
    row.S_Name->SetText(BuildMenu::NameOf(item));
    row.S_Lock.SetActive(isLocked);
    row.S_LockLv->SetText(std::to_string(pro.need_level));
    row.S_MaxNumObj.SetActive(most >= 0);
    if (most >= 0) row.S_NumText->SetText(fmt::format(" {} /{}", BuildMenu::OwnedCount(pro), most));
    row.S_Crystal.SetActive(pro.is_crystal > 0 || (most >= 0 && Price::HasSurcharge(pro)));
    // A finger rests on a building to see its card. A mouse has seen it by then, and each of its clicks picks.
    if (Platform::Get().isMobile)
        row.S_Button->onPress.Set(this,
                                  [this, index](float seconds, bool isPressed) { OnPress(index, seconds, isPressed); });
    else
        row.S_Button->onHovering.Set(this, [this, index](bool isOver) { OnHover(index, isOver); });
}

void BuildingItemPanel::OnPress(int32_t index, float seconds, bool isPressed)
{
    // The list may have become shorter during the press, so the index is tested before `items` is
    // read.
    if (index >= std::ssize(items)) return F_HintBg.SetActive(false);
    // Only who has seen the card didn't mean to tap: where frames are slow, a click lasts long.
    wasHeld = seconds > (items[index].citypro ? 0.2f : 0.5f);
    if (!isPressed) return F_HintBg.SetActive(false);
    // This is called again and again during a press, so the card is filled only when it isn't yet
    // open. At 0.3 seconds a building with a `citypro` shows its card, while others wait until
    // past 0.5.
    if (wasHeld && !F_HintBg->IsActiveSelf()) ShowCard(index);
}

void BuildingItemPanel::OnHover(int32_t index, bool isOver)
{
    // Hidden first in either case, so moving straight from one building to the next leaves no old
    // card behind.
    F_HintBg.SetActive(false);
    if (isOver && index < std::ssize(items)) ShowCard(index);
}

void BuildingItemPanel::ShowCard(int32_t index)
{
    LoadHint(items[index]);
    DelayHint(F_Item->GetValue(index)->S_Button.Object().WorldPosition());
}

void BuildingItemPanel::Choose(int32_t index)
{
    // A copy, because `items` may be reloaded once the placing begins, which would leave a
    // reference dangling.
    const BuildMenu::BuildingData item = items.at(index);
    Debuge::LogError(fmt::format("修建建筑ID={}", item.pro->ID32()));
    // Swallows the click that ends a long press and clears the mark at the same time, so the next
    // tap counts again.
    if (std::exchange(wasHeld, false)) return;
    if (const Price::Verdict verdict = BuildMenu::CanBegin(item); verdict.ok)
        BeginPlacing(item);
    else if (!verdict.message.empty())
        DialogManager::ShowTips(verdict.message);
}
