/*
 * Listens for events and answers of the server and turns most of them into tips, windows, flying
 * items or hints over houses. AddResEvent ties them to their handlers, and AddAction then looks
 * for deals and gifts that came earlier. Those are kept in OpenDeal and Gifts, outside the block,
 * which itself holds only the guard of KeepDeal. Askers for a deal are taken one at a time, gifts
 * all together.
 */
#include "assets/PoolManager.h"
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/models/SceneHouse.h"
#include "city/people/PeopleManager.h"
#include "city/scene/TileObjMgr.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/drawing/TextRenderer.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_FriendsResources.h"
#include "protocol/F2C_CityDefenseSetting.h"
#include "protocol/F2C_SettimgBishop.h"
#include "protocol/F2C_UseShopCommodity.h"
#include "records/Amounts.h"
#include "records/FriendGifts.h"
#include "records/online/OpenDeal.h"
#include "records/saves/Settings.h"
#include "save/archives/CosManager.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"

/// The block of the main screen that passes news on to the player, whatever window asked for it: a tip, a gift, a
/// window. It has no controls.
class MainNews final : public HotfixComponent
{
    // clang-format off
    static constexpr std::pair<const char*, const char*> tips[] = {
        {"F2C_MarchPreciseMove",         "1883"},
        {"F2C_TransportItem",            "输送成功"},
        {"F2C_MerchantMomentBack",       "瞬移回城成功"},
        {"F2C_DismissalMerchant",        "解雇商人成功"},
        {"F2C_RenameName",               "改名成功"},
        {"F2C_MerchantWashAttPoint",     "洗点成功"},
        {"F2C_MerchantDepart",           "开始出发"},
        {"F2C_DismissalBishop",          "解雇主教成功"},
        {"F2C_MerchantAddAttPoint",      "加点成功"},
        {" F2C_DismissalHero",           "1865"},
        {"F2C_RecruitMerchant",          "招募商人成功"},
        {"F2C_RecruitBishop",            "招募主教成功"},
        {" F2C_RecruitHero",             "招募英雄成功"},
        {"F2C_DismissalSoldier",         "1870"},
        {"F2C_CancelDrillSoldier",       "取消成功"},
        {"F2C_CancelStudyTechnology",    "取消成功"},
        {"F2C_SpeedUpImmediatelyFinish", "加速成功"},
        {"C2F_SendRefusePlayerDeal",     "对方拒绝了你的交易"},
    };
    // clang-format on

    bool AddResEvent() override
    {
        MsgMesh& events = mUiPlane->mMsgMesh;
        // Arguments are ignored here. An answer whose text depends on its content needs a handler
        // of its own, like those below.
        for (const auto& [event, tip] : tips)
            events.RegEvent(event, [tip](const Args&) { DialogManager::ShowTips(tip); });
        On<F2C_CityDefenseSetting>([](const auto& order)
                                   { DialogManager::ShowTips(order.state != 0 ? "解除成功" : "驻防成功"); });
        On<F2C_SettimgBishop>(TellOfBishop);
        events.RegAction<int64_t>("HouseHintEvent", ShowWhatHouseLacks);
        events.RegEvent("GreatWallUpdateEvent", SetWallStrength);
        events.RegEvent("DownloadedSceneFileEvent", [](const Args&) { CosManager::LoadBuildsObject(); });
        events.RegEvent("HelpBtnEvent", [](const Args&) { Debuge::LogError("修复问题"); });
        On("MarchEndBeginAttackPlaneEvent", &MainNews::AskToAttack);
        On("CityMarchSoldierEvent", &MainNews::ShowAid);
        On<F2C_UseShopCommodity>(ShowPurchase);
        On("C2F_FriendsResources", &MainNews::TellOfGifts);
        On("C2F_BeginPlayerDeal", &MainNews::ShowDeal);
        On("C2F_HavePlayerDeal", &MainNews::ShowDeal);
        On("ShowWindowEvent", &MainNews::KeepDeal);
        return true;
    }
    /// He may have been in a battle when a deal began, or a gift came.
    bool AddAction() override
    {
        ShowDeal();
        TellOfGifts();
        return true;
    }

    /// Whoever asks while another's question is open waits, or the name would change under the player's finger.
    void ShowDeal()
    {
        OpenDeal& deal = OpenDeal::Instance();
        if (!deal.asked.empty() && !SceneManager::Instance().GetActiveWindos("UIPanel/QPH/DealHintPanel"))
        {
            // Copied and taken off the queue before the window opens, since the opening may lead
            // back here through KeepDeal, and the same player would be asked about twice. One call
            // takes one asker; the rest stay queued.
            const C2F_HavePlayerDeal next = deal.asked.front();
            deal.asked.erase(deal.asked.begin());
            Hud::Open("DealHintPanel", WT_NoClose, {next.uid, next.name});
        }
        if (deal.begun) Hud::Open("DealPanel", WT_NoClose, {deal.begun->uid, deal.begun->name});
    }

    /// A window that opens late, as the union's after a press, has closed it, and the other would wait.
    void KeepDeal()
    {
        const bool isGone =
            OpenDeal::Instance().begun && !SceneManager::Instance().GetActiveWindos("UIPanel/QPH/DealPanel");
        // If ShowDeal opens a window and ShowWindowEvent comes again, the inner call finds isBusy
        // true and opens nothing, even when the panel has gone already. Without this the two could
        // call each other without end.
        const bool isBusy = std::exchange(isKeepingDeal, true); // a module's may close at once
        if (isGone && !isBusy) ShowDeal();
        // Puts back the former value and not false: an inner call must leave the guard up for the
        // outer one, which is still in ShowDeal.
        isKeepingDeal = isBusy;
    }
    bool isKeepingDeal = false;

    static void TellOfBishop(const F2C_SettimgBishop& order)
    {
        // The state is the index: 0 is appointed, 1 dismissed, 2 sped up. Any other state gives no
        // tip.
        constexpr const char* texts[] = {"设置主教成功", "解除主教成功", "加速供奉成功"};
        if (order.state >= 0 && order.state < std::ssize(texts)) DialogManager::ShowTips(texts[order.state]);
    }
    void AskToAttack(const Args& args)
    {
        if (args.Count() > 0) Hud::Open("CiytInvadeConfirmPanel", WT_NoClose, {args.Get<int32_t>(0)});
    }
    void ShowAid()
    {
        if (PeopleManager* people = PeopleManager::FindInstance()) people->InitAidSoldierPos();
    }
    static void SetWallStrength(const Args& args)
    {
        // A child_type of 1 stores 2, any other 1. An id without a row leaves the stored value as
        // it was.
        if (const buildingProperty* row = buildingAsset::Instance().Find(args.Get<int32_t>(0, 0)))
            RoleManager::Instance().common_type->greatwallHp = row->child_type == 1 ? 2 : 1;
    }

    static void ShowPurchase(const F2C_UseShopCommodity& bought)
    {
        const ShopDataProperty* row = ShopDataAsset::Instance().Find(bought.itemId);
        if (!row) return;
        // State 0 is the purchase: with num 3 and crystal 50, 150 crystals fly. In other states
        // only type 1 shows anything: num 2 and numble 5 send 10 of the item flying.
        if (bought.state == 0)
        {
            EffectManager::Instance().AddUIFlyQueue(CrystalItem, bought.num * row->crystal, true);
            if (row->type == 1) DialogManager::ShowTips("买好了，再点一次即可使用。");
            return Hud::PlayEffect("4/getcard");
        }
        if (row->type != 1) return;
        EffectManager::Instance().AddUIFlyQueue(row->item_id, bought.num * row->numble, false);
    }
    void TellOfGifts()
    {
        using ZCommonFunction::TranslationString;
        std::string news;
        // The list is emptied as it is read, so a gift is told once although both the event and
        // AddAction lead here. Gold is named in the text but doesn't fly. A giver without a name
        // and with uid 42 appears as ID42.
        for (const C2F_FriendsResources& gift : std::exchange(Gifts::Untold(), {}))
        {
            const int32_t amount = Gifts::AmountOf(gift.itemid);
            if (gift.itemid != GoldItem) EffectManager::Instance().AddUIFlyQueue(gift.itemid, amount, false);
            const std::string giver = gift.name.empty() ? fmt::format("ID{}", gift.uid) : gift.name;
            const std::string goods = TranslationString(itemAsset::Instance().GetProperty(gift.itemid).name);
            news +=
                (news.empty() ? "" : "\n") + TranslationString("你的好友{0}给你送来了x{1}{2}", {giver, amount, goods});
        }
        if (!news.empty()) HintData::Ask(this, {.describe = news, .mConfirm = [] {}});
    }

    /// Empty when it lacks nothing, or a road: its roof says so already.
    static std::string LackOf(DataHaveBuildingInfo::House& house)
    {
        // Protection comes first and is told even of a house without a road. The need in
        // lackHouseEeedId comes last, and counts only above 0.
        if (const char* missing = BuildingRules(house).MissingProtection()) return missing;
        if (!house.isHaveWay) return "";
        return house.lackHouseEeedId > 0 ? house_needAsset::Instance().GetProperty(house.lackHouseEeedId).lack_dess
                                         : "";
    }
    static void ShowWhatHouseLacks(int64_t id)
    {
        // Each step passes null on to the next, so the one test of model covers a house without a
        // record, one not shown and one without a model. It also guarantees that house can be read
        // below.
        const auto house = Site::RecordOf<DataHaveBuildingInfo::House>(id);
        const GridPointPtr point = house ? BuildGridManager::Instance().GetShown(id) : nullptr;
        const CityObject* object = point ? SceneEditorManager::Instance().FindObj(point) : nullptr;
        SceneHouse* model = object ? object->Object().Get<SceneHouse>() : nullptr;
        if (!model) return;
        // Comes before the test of lack, so that a house whose need has been met loses its old
        // hint. It must also precede the assignment to mountHintObj, which would lose hold of the
        // former object.
        model->ReleaseMountHint();
        const std::string lack = LackOf(*house);
        if (lack.empty()) return;
        model->mountHintObj = PoolManager::Instance().GetPool("Scene/Model/Entity/BuildinsHintObject",
                                                              &TileObjMgr::Instance().MountObjsParent());
        // An object from the pool may have served another house, so both place and text are set
        // anew.
        model->mountHintObj->SetWorldPosition(model->Object().WorldPosition());
        model->mountHintObj->Find("F_Text1")->Get<TextRenderer>()->SetText(ZCommonFunction::TranslationString(lack));
    }
};
PANEL(MainNews)
