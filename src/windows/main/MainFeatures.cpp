/*
 * Ties the buttons of the main screen to where they lead and fills the shelves for buildings and
 * soldiers from the player's records. AddAction binds everything, settles what is shown and opens
 * the shelf that was stored last; after that, events and presses on the tabs refresh the records.
 * An entry's press ends in a window, a request or a tip, and the scene buttons move the player.
 * Rows of the two lists are known by index alone, so each vector has to be rebuilt together with
 * its list.
 */
#include "city/view/CameraMoveController.h"
#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "config/tables/BuildingTables.h"
#include "engine/files/KeyValues.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_DismissalSoldier.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_UnionInfo.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/RedDot.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"

namespace
{
/// A button of the layout, and where it leads.
struct FeatureEntry
{
    enum Shown
    {
        Always,
        Later,  // without a server, not to beginners
        Online, // only with one
        Ranked, // as Later, in the plain store only
        // Fill still switches these off. Taking the row out of its table would leave the button as
        // the layout has it.
        Never
    };
    const char* item;
    Shown shown;
    const char* panel;
    WinShowType type = WT_Normal;
    // Takes the place of panel and type when set. It is a plain function without arguments, so
    // each such panel needs a wrapper of its own, as OpenAuctions is.
    void (*instead)() = nullptr;

    // Only a beginner without a server is spared: Later is then hidden in any store, Ranked in the
    // plain store alone. Online asks for the server and not for the level. Never matches no case
    // and comes out false.
    bool IsShown() const
    {
        const bool isSpared = Hud::IsAlone() && Hud::IsBeginner();
        return shown == Always || (shown == Later && !isSpared) || (shown == Online && !Hud::IsAlone()) ||
               (shown == Ranked && !(isSpared && Hud::IsPlainStore()));
    }
    void Follow() const { instead ? instead() : Hud::Open(panel, type); }
};

void OpenUnion()
{
    if (Hud::Lord().unionName.empty()) return Hud::Open("ApplyUnionPanel");
    ZCommonFunction::Send(C2F_UnionInfo{});
}
// Level 20 itself is enough: at 19 the tip appears. IsShown knows nothing of this limit, so the
// button may be visible long before.
void OpenFromLevel20(const char* panel, WinShowType type)
{
    if (Hud::Lord().lv >= 20) return Hud::Open(panel, type);
    DialogManager::ShowTips("20级后解锁");
}
void OpenAuctions() { OpenFromLevel20("AuctionHousePanel", WT_NoClose); }
void OpenMarket() { OpenFromLevel20("MarketPanel", WT_Normal); }
void OpenGloryDoor() { ZCommonFunction::Send(C2F_GloryDoorInfo{}); }
void OpenHints() { Hud::Open("GameHintPanel", WT_NoClose, {1}); }

// clang-format off
constexpr FeatureEntry featureEntries[] = {
    {"ZLImage1",  FeatureEntry::Later,  "", WT_Normal, OpenUnion},
    {"ZLImage2",  FeatureEntry::Always, "SlgBagPanel",          WT_NoClose},
    {"ZLImage3",  FeatureEntry::Later,  "SLGShopPanel",         WT_NoClose},
    {"ZLImage4",  FeatureEntry::Later,  "", WT_Normal, OpenAuctions},
    {"ZLImage5",  FeatureEntry::Later,  "TaskPanel",            WT_NoClose},
    {"ZLImage6",  FeatureEntry::Later,  "AuxiliarySystemPanel", WT_NoClose},
    {"ZLImage7",  FeatureEntry::Later,  "WorldMapPanel",        WT_NoClose},
    {"ZLImage8",  FeatureEntry::Always, "SlgEventInfoPanel",    WT_NoClose},
    {"ZLImage9",  FeatureEntry::Always, "CityTalentPanel"},
    {"ZLImage10", FeatureEntry::Never,  "SwipeCardBagPanel",    WT_NoClose},
    {"ZLImage11", FeatureEntry::Later,  "CityRoleInfoPanel",    WT_NoClose},
};
// Item names repeat between the tables, as ZLImage1 does, and only the shelf that Fill searches
// tells them apart.
constexpr FeatureEntry battleEntries[] = {
    {"ZLImage1",  FeatureEntry::Always, "WildMonsterPanel"},
    {"ZLImage2",  FeatureEntry::Later,  "NestMonsterPanel"},
    {"ZLImage3",  FeatureEntry::Later,  "ArenaPanel"},
    {"ZLImage4",  FeatureEntry::Later,  "BattlegroundPanel"},
    {"ZLImage5",  FeatureEntry::Later,  "ExtremityPanel"},
    {"ZLImage6",  FeatureEntry::Never,  "ExploreTreasuerPanel"},
    {"ZLImage8",  FeatureEntry::Later,  "", WT_Normal, OpenGloryDoor},
    {"ZLImage9",  FeatureEntry::Later,  "ChallengeMatchingPanel"},
    {"ZLImage10", FeatureEntry::Always, "GatherPanel"},
    {"ZLImage11", FeatureEntry::Later,  "WarBeastChallengePanel"},
    {"ZLImage13", FeatureEntry::Later,  "ExploreTreasureArmyPanel"},
    {"ZLImage12", FeatureEntry::Never,  "SwipeCardPanel"},
};
constexpr FeatureEntry cityEntries[] = {
    {"ZLImage1",  FeatureEntry::Always, "ShopPanel"},
    {"ZLImage2",  FeatureEntry::Always, "TechnologyPanel"},
    {"ZLImage4",  FeatureEntry::Always, "LvTaskPanel"},
    {"ZLImage5",  FeatureEntry::Always, "", WT_Normal, OpenHints},
    {"ZLImage6",  FeatureEntry::Always, "HelpPanel"},
    {"ZLImage7",  FeatureEntry::Always, "ArchivePanel"},
    {"ZLImage8",  FeatureEntry::Online, "FriendChatPanel"},
    {"ZLImage9",  FeatureEntry::Always, "HaveSoldierPanel"},
    {"ZLImage10", FeatureEntry::Always, "CityMapPanel"},
    {"ZLImage11", FeatureEntry::Always, "MainBagPanel"},
    {"ZLImage12", FeatureEntry::Never,  "", WT_Normal, OpenMarket},
};
constexpr FeatureEntry cornerEntries[] = {
    {"Ranking",   FeatureEntry::Ranked, "RankingListPanel"},
    {"Mail",      FeatureEntry::Ranked, "SlgMailPanel"},
    {"Settings",  FeatureEntry::Always, "SettingPanel"},
};
// clang-format on
} // namespace

/// The block of the main screen with the way into every feature: five shelves of buttons, and those for the scenes.
class MainFeatures final : public HotfixComponent
{
    struct EraBuilding final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &MainFeatures::OpenBuilding};
        Control<ZCImage> Icon{this, "S_Icon"};
    };
    struct nzitem
    {
        int32_t proid;
        bool isbool; // the player's era has it
        int32_t era; // from which on it is there
    };
    // Each tab shares its index with its view, while tab numbers start at 1: F_SbButton has index
    // 2 and is tab 3. KeyValues stores the name and not the number, so the order may change, but a
    // renamed tab is no longer found.
    static constexpr const char* tabs[] = {"F_ZlButton", "F_NzButton", "F_SbButton", "F_JsButton", "F_LDButton"};
    static constexpr const char* views[] = {"F_ZLScrollView", "F_NZScrollView", "F_SBScrollView", "F_JSScrollView",
                                            "F_LDScrollView"};

    Control<SceneObject> F_ZLContent{this, "F_ZLContent"}, F_JsContent{this, "F_JsContent"};
    Control<SceneObject> F_LDContent{this, "F_LDContent"}, F_Btnlist{this, "F_Btnlist"};
    Control<SceneObject> F_FunBg{this, "F_FunBg"}, F_MailRed{this, "F_MailRed"}, F_NoSoldiers{this, "F_NoSoldiers"};
    List<EraBuilding> F_NZImage{this, "F_NZImage", &MainFeatures::ShowBuilding};
    List<ItemCell> F_SBItem{this, "F_SBItem", &MainFeatures::ShowSoldiers, &MainFeatures::OfferDismissal};
    Control<ZCommonBt> F_CityButton{this, "F_CityButton", &MainFeatures::GoToCity};
    Control<ZCommonBt> F_CityOutButton{this, "F_CityOutButton", &MainFeatures::GoToSuburb};
    Control<ZCommonBt> F_WorldButton{this, "F_WorldButton", &MainFeatures::GoToWorld};
    Control<ZCommonBt> F_CloudStorageBtn{this, "F_CloudStorageBtn", &MainFeatures::OpenCloud};
    Control<ZCommonBt> F_BlackCityButton{this, "F_BlackCityButton", &MainFeatures::LeaveMode};

    SceneObject& Part(const char* name) const { return Hud::Part(*mUiPlane, name); }

    bool AddComponentEvent() override
    {
        // The two folds mirror each other and share this list, so a new part need only be added
        // here. F_XiaButton is in it because it gives way to F_ShangButton along with the shelf.
        const std::vector<const char*> shelf{"F_XiaButton", "Image", "F_CityButton", "F_WorldButton", "Trim"};
        Hud::BindFolds(*mUiPlane,
                       {{"F_XiaButton", {"F_ShangButton"}, shelf}, {"F_ShangButton", shelf, {"F_ShangButton"}}});
        return HotfixComponent::AddComponentEvent();
    }
    bool AddResEvent() override
    {
        for (const char* event : {"RecordsTold", "SettingLanguage", "ChatReadEvent"})
            On(event, &MainFeatures::ShowRecords);
        On("GamePatternEvent", &MainFeatures::OfferWayBack);
        On("MailRemindEvent", &MainFeatures::MailRemind);
        On("HelpBtnEvent", &MainFeatures::ShowRepairs);
        return true;
    }
    bool AddAction() override
    {
        for (int32_t tab = 1; tab <= std::ssize(tabs); ++tab)
            Part(tabs[tab - 1]).Get<ZCommonBt>()->nBtEvent.Set(this, [this, tab](ZCommonBt*) { ChooseTab(tab); });
        Fill(*F_ZLContent, featureEntries);
        Fill(*F_JsContent, battleEntries);
        Fill(*F_LDContent, cityEntries);
        Fill(*F_Btnlist, cornerEntries);
        LoadUIData();
        const auto last = std::ranges::find(tabs, KeyValues::Get("Shelf"));
        // A stored name that is no tab opens the fifth shelf. LoadTarnelBtn is called and not
        // ChooseTab, which would refuse a beginner in the plain store and leave no shelf chosen.
        LoadTarnelBtn(last == std::end(tabs) ? 5 : static_cast<int32_t>(last - tabs) + 1);
        // Must follow Fill, which has just shown ZLImage6 as an Always entry. In the other order
        // the button would appear whatever mHelpBtn says.
        ShowRepairs();
        return true;
    }

    // An item missing from the layout is passed over. The handlers keep a reference to their
    // entry, so the entries must outlive the buttons: the tables above last as long as the
    // program, a list built on the spot would not.
    void Fill(const SceneObject& shelf, std::span<const FeatureEntry> entries)
    {
        for (const FeatureEntry& entry : entries)
            if (SceneObject* item = shelf.Find(entry.item))
            {
                item->SetActive(entry.IsShown());
                Hud::ButtonOf(*item).nBtEvent.Set(this, [&entry](ZCommonBt*) { entry.Follow(); });
            }
    }
    // Keeps parts outside the tables in step with FeatureEntry::IsShown: F_FunBg follows the rule
    // of Ranked, the other two that of Later. A change to either rule belongs in both places.
    void LoadUIData()
    {
        const bool isSpared = Hud::IsAlone() && Hud::IsBeginner();
        F_FunBg.SetActive(!(isSpared && Hud::IsPlainStore()));
        F_CityButton.SetActive(!isSpared);
        F_WorldButton.SetActive(!isSpared);
    }
    void ShowRepairs() { F_LDContent->Find("ZLImage6")->SetActive(ZConfigManager::Instance().mConfigInfo.mHelpBtn); }
    // When a beginner in the plain store is refused, neither the open shelf nor the stored one
    // changes. Having a server makes no difference here, unlike in IsShown.
    void ChooseTab(int32_t tab)
    {
        if (Hud::IsPlainStore() && Hud::IsBeginner()) return Hud::TellFromWhichLevel();
        KeyValues::Set("Shelf", tabs[tab - 1]);
        LoadTarnelBtn(tab);
    }
    // Takes a tab from 1 to 5 and leaves one view and one mark on. ShowRecords has to come after
    // the loop, because it picks the list to fill by the view that is active.
    void LoadTarnelBtn(int32_t tab)
    {
        for (int32_t i = 0; i < std::ssize(tabs); ++i)
        {
            Part(views[i]).SetActive(i + 1 == tab);
            Part(tabs[i]).Find("Mark")->SetActive(i + 1 == tab);
        }
        ShowRecords();
    }
    // A list whose shelf is closed is left out of date; LoadTarnelBtn comes here when it opens
    // that shelf. The red dots are set whichever shelf is open.
    void ShowRecords()
    {
        if (Part("F_NZScrollView").IsActiveSelf()) LoadNZ();
        if (Part("F_SBScrollView").IsActiveSelf()) LoadSoldier();
        MailRemind();
        ShowWhoWaits();
    }
    void MailRemind() { F_MailRed.SetActive(DataManager::Instance().SLGMailRedPointIsAllRead == 1); }
    /// For an answer to a private line, or to become a friend.
    void ShowWhoWaits()
    {
        const bool waits =
            CityManage::Instance().isFriendRedPoint || RoleManager::Instance().chatPlayerData.CountUnread() > 0;
        RedDot::Show(Part("F_LDButton"), waits);
        RedDot::Show(*F_LDContent->Find("ZLImage8"), waits);
    }

    // Lists the buildings of all the nation's eras, later ones included. With eraId 3, those of an
    // era with index 2 or 3 are marked as had; those of index 4 are not, and keep the 4 for the
    // hint on how to get there.
    void LoadNZ()
    {
        buildings.clear();
        for (const EraEvolutionDataProperty& era : EraEvolutionDataAsset::Instance().ProList)
            if (era.nation == Hud::Lord().nationId)
                for (const int32_t id : era.buildins)
                    buildings.push_back({id, Hud::Lord().eraId >= era.index, era.index});
        F_NZImage->Refurbish(std::ssize(buildings));
    }
    void ShowBuilding(int32_t index, EraBuilding& row)
    {
        // A copy, since the hover handler below outlives this call and LoadNZ may have emptied the
        // vector by the time it runs.
        const nzitem item = buildings[index];
        const BuildingDataProperty& pro = BuildingDataAsset::Instance().GetProperty(item.proid);
        ZCommonFunction::SwitchSprite(*row.Icon, "UI2/Image/" + pro.icon);
        row.S_Button->setName(ZCommonFunction::TranslationString(pro.name));
        ZCommonFunction::Refuse(row.Object(), item.isbool ? "" : HintText::WayTo(item.era));
        row.S_Button->onHovering.Set(
            this, [item](bool isOver)
            { HoveringHintManager::Instance().OnHoveringBuildinsInfo(isOver, item.proid, item.isbool); });
    }
    void OpenBuilding(int32_t index)
    {
        const BuildingDataProperty* pro = BuildingDataAsset::Instance().Find(buildings.at(index).proid);
        if (!pro) return;
        if (pro->script == "UnionPanel") return OpenUnion(); // he may have none
        Hud::Open(pro->script, WT_NoClose, {pro->ID32()});
    }
    // Kinds with none left are skipped, so an index into soldiers is not one into mSoldierList.
    void LoadSoldier()
    {
        soldiers.clear();
        for (const auto& kind : CityManage::Instance().mSoldierList)
            if (kind->numble > 0) soldiers.emplace_back(kind->soldierId, kind->numble);
        F_SBItem->Refurbish(std::ssize(soldiers));
        F_NoSoldiers.SetActive(soldiers.empty());
    }
    void ShowSoldiers(int32_t index, ItemCell& cell)
    {
        cell.ShowSoldiers(soldiers[index].first, soldiers[index].second);
    }
    void OfferDismissal(int32_t index)
    {
        // The stack is copied, because the list may be rebuilt while the question is open, and the
        // index could then mean another kind.
        const auto dismiss = [this, stack = soldiers[index]](int32_t, ZCommonBt&)
        { Dismiss(stack.first, stack.second); };
        BarItemBtn::Ask(this, {.mAction = dismiss, .TextList = {ZCommonFunction::TranslationString("解雇")}});
    }
    // A single soldier needs no question about the number. Nothing is taken off the list here: it
    // changes when LoadSoldier next reads mSoldierList.
    void Dismiss(int32_t kind, int32_t most)
    {
        const auto send = [kind](int32_t num)
        { ZCommonFunction::Send(C2F_DismissalSoldier{.proId = kind, .num = num}); };
        most == 1 ? send(1) : UseItemBarData::Ask(this, {.numble = most, .mAction = send});
    }

    /// The other modes have windows of their own, which end them.
    void OfferWayBack()
    {
        F_BlackCityButton.SetActive(RoleManager::Instance().mGamePattern == GamePattern::MoveSoldier);
    }
    void LeaveMode() { RoleManager::Instance().SetGamePattern(GamePattern::CityPattern); }
    void OpenCloud() { Hud::Open("ArchivePanel"); }
    /// Who is there already comes back to its middle, beside the open tasks.
    void GoToCity()
    {
        constexpr float besideTasks = 0.2f; // of half the view's height
        CameraMoveController* camera = CameraMoveController::current();
        // With an mSize of 10 and the tasks open, the camera goes to x = -2, so the city's middle
        // lies to the right of the view's; without them it goes to 0. Lacking a camera, or in
        // another scene, the city is loaded instead.
        if (camera && ZLoadSceneManager::Instance().mCurGameProgress == GP_City)
            camera->MoveToSelectPoint({Part("F_TaskObjImage").IsActive() ? -besideTasks * camera->mSize : 0, 0});
        else
            PlayerManager::MoveToScene(GP_City);
    }
    void GoToSuburb() { PlayerManager::MoveToScene(GP_Suburb); }
    void GoToWorld()
    {
        // The journey starts at the camp if there is one, otherwise at the place in the player's
        // record. Both are tiles and must be turned into world coordinates first.
        const auto camp = CityManage::Instance().GetBarracksCity(CityManage::oldBarracksId);
        const Vector2 home = WorldManage::GetMapTileToWorld(camp ? Vector2Int{camp->x, camp->y}
                                                                 : Vector2Int{Hud::Lord().x, Hud::Lord().y});
        Journeys::LoadWorldScenen(home.x, home.y);
    }

    std::vector<nzitem> buildings;
    std::vector<std::pair<int32_t, int32_t>> soldiers; // which, how many
};
PANEL(MainFeatures)
