/*
 * Defines event names as constants, so that a sender and a listener using the same constant agree
 * on the text, and a mistyped constant fails to compile. EVENTS turns a list of bare words into
 * arrays whose text equals their identifier; names whose text differs are written out by hand
 * before the lists. The macros are undefined at the end, so their short names don't reach the
 * including files. Code may also send a literal, as MessageManage does with "KickOffEvent" and
 * "ReconnectionNetwork"; it has to match the text here, and renaming a constant doesn't change it.
 */
#pragma once

#include "engine/packs/Members.h"

/// The catalogue of events: the names under which message handlers and panels meet on the event bus. The bus takes any
/// other name too.
namespace EventKey
{
// Starts the walk over one list. A macro can't call itself within one scan, so the repeated scans
// of MEMBERS_EXPAND unfold the names one after another. If a list outgrew them, an unexpanded
// EVENTS_AGAIN would stay in the text and the compiler would reject it; a new name that no longer
// fits goes into another EVENTS call. All the calls declare into this one namespace, so a name may
// stand only once in the header: a second entry, even in another list or among the constants
// written by hand, is a redefinition.
#define EVENTS(...) MEMBERS_EXPAND(EVENTS_NEXT(__VA_ARGS__))
// Declares the first name and passes on the rest. EVENTS(A, B) gives A[] = "A" and then, through
// EVENTS_AGAIN, B[] = "B"; there __VA_OPT__ finds nothing left and ends the walk. For the same
// reason a comma after the last name does no harm, while two commas in a row leave FIRST empty and
// a declaration without a name. Being inline, each constant is one object in the whole program.
// They are arrays, so == between two of them compares addresses; compare the text through
// std::string_view.
#define EVENTS_NEXT(FIRST, ...)                                                                                        \
    inline constexpr char FIRST[] = #FIRST;                                                                            \
    __VA_OPT__(EVENTS_AGAIN MEMBERS_PARENS(__VA_ARGS__))
// Stands in for EVENTS_NEXT, whose own name isn't expanded while its expansion is being scanned.
// In the line above, EVENTS_AGAIN isn't followed by a parenthesis until MEMBERS_PARENS has become
// one, so the call is put off to the next scan. By then EVENTS_NEXT is no longer being expanded
// and can take the remaining names. Naming EVENTS_NEXT there directly, or writing the parentheses
// out, would stop the walk after the first name.
#define EVENTS_AGAIN() EVENTS_NEXT

// Those that don't read as they are called; a leading blank belongs to the name.
inline constexpr char DownloadedSceneFile[] = "DownloadedSceneFileEvent";
// The text has a small s where the identifier has a capital one. In the lists below it would
// become "MidSeason", which differs from "Midseason" at the fourth character.
inline constexpr char MidSeason[] = "Midseason";
// From here on each text begins with a blank. These names can't move into the lists, because #
// drops white space around its argument: the 16 characters here would become the 15 of
// "F2C_RecruitHero", which is another name. Sender and listener must both use the constant, or
// both write the blank. The identifier doesn't show it, and related names go without:
// F2C_RecruitMerchant and F2C_RecruitBishop below have none.
inline constexpr char F2C_RecruitHero[] = " F2C_RecruitHero";
// The prefix tells nothing about the blank: UpdateUserResEvent and UpdatePlayerResEvent in the
// lists begin with the letter U.
inline constexpr char UpdateRoleItemEvent[] = " UpdateRoleItemEvent";
// Differs in this from F2C_MerchantAddAttPoint and F2C_HeroAddWarBeast, which are plain list
// entries.
inline constexpr char F2C_HeroAddAttCount[] = " F2C_HeroAddAttCount";
// Not to be confused with F2C_RenameName in the first list, a separate event without a blank. As a
// std::string_view this one has 11 characters; sizeof gives 12, as it counts the closing zero.
inline constexpr char F2C_Rename[] = " F2C_Rename";
// UpdatePlayerSoldier and UpdatePlayerHeroState, both in the second list, are separate events and
// have no blank.
inline constexpr char UpdatePlayerHeroSoldier[] = " UpdatePlayerHeroSoldier";
// The counterparts for bishop, merchant and soldier are in the first list, without a blank, so a
// name put together from "F2C_Dismissal" and a suffix would miss this one.
inline constexpr char F2C_DismissalHero[] = " F2C_DismissalHero";
// F2C_FeifPutInSoldierEquip in the second list is the similar name without a blank. Both are
// spelled "Feif", and a literal has to repeat that.
inline constexpr char F2C_FeifPutInEquip[] = " F2C_FeifPutInEquip";
// "Feif" here but "Fief" in the next constant: neither the identifier nor a literal can be derived
// from the other.
inline constexpr char G2C_DeleteFeifBag[] = " G2C_DeleteFeifBag";
// Spelled "Fief", unlike its neighbours above and below.
inline constexpr char G2C_FiefChangeBag[] = " G2C_FiefChangeBag";
// "Feif" again, as in F2C_GetFeifTask and F2C_FeifTasks, which are list entries without a blank.
inline constexpr char F2C_FeifConsumableEquip[] = " F2C_FeifConsumableEquip";
// "Fief" again. F2C_InformFiefPropsTimeEnd in the second list shares the spelling but not the
// blank.
inline constexpr char M2C_InformFiefBagItemData[] = " M2C_InformFiefBagItemData";
// Its counterpart F2C_HeroForgetSkill is in the first list and has no blank, so the two can't be
// handled by swapping one word in a literal.
inline constexpr char F2C_HeroStudySkill[] = " F2C_HeroStudySkill";
// The blank doesn't go with the prefix "S2C_SLG" either: S2C_SLGMiracleBrackNation is a plain list
// entry.
inline constexpr char S2C_SLGAddHeroHpMp[] = " S2C_SLGAddHeroHpMp";
// S2C_SLGUseBagItem, the other bag event with this prefix, is in the second list and begins
// without a blank.
inline constexpr char S2C_SLGAbandonBagItem[] = " S2C_SLGAbandonBagItem";
// W2C_AddSLGMedicine and W2C_RemoveSLGMedicine, in the second list, have no blank.
inline constexpr char F2C_HeroEatMedicine[] = " F2C_HeroEatMedicine";
// The last with a blank; W2C_InformHeroUseHpMpEffect in the first list has none. A new name whose
// text equals its identifier belongs in a list, one with any difference belongs here.
inline constexpr char W2C_InformHeroCalculateEquipDamage[] = " W2C_InformHeroCalculateEquipDamage";

// At the most 256 at a time.
EVENTS(F2C_OpenVipLVPay, F2C_FirstCompensationPay, F2C_FindRegisterList, F2C_SeeNoAdMonthCardItem, F2C_TimeAwardInfo,
       F2C_OpenNoAdMonthCardItem, F2C_GetNoAdMonthCardItem, F2C_NoAdMonthCardCount, R2C_AddMarketItemCount,
       R2C_BuyMarketItem, R2C_CellMarketItem, MillUnionYeild, R2C_MarketInfo, R2C_ChallengeRankingList,
       R2C_ArenaRankingList, F2C_UnionRankingAwardList, F2C_GiveUnionPay, F2C_FindUnionInfo, F2C_DiangNumDeal,
       F2C_BuyUnionLand, F2C_ChangeUnionBuild, F2C_CreateUnionBuild, F2C_MoveUnionBuild, OpenUnionBuildinsEvent,
       F2C_MomentBackCity, F2C_LJGetSignEveryDay, F2C_BuGetSignEveryDay, F2C_GetSignEveryDay, F2C_SignEveryDayData,
       F2C_ShowPlayerItem, F2C_HayDeliveryAddGold, F2C_ReconnoitreCityInfo, F2C_BuyEverydayActivity,
       F2C_EverydayActivity, TaskCheckEventKey, F2C_LimitActivityAward, F2C_DownloadedSceneFileUser,
       F2C_OneseUserPayQQList, F2C_FindUserPayDayList, F2C_RemoveImpowerUserPay, F2C_MonthEarningsData,
       F2C_FindDayUserPayList, F2C_GiveUserPay, F2C_FindUserPayInfo, F2C_ImpowerUserPay, ReconnectionNetwork,
       HeartbeatEventKey, UseServerEventKey, F2C_OpenCloudsArchive, F2C_UseShopCommodity, M2C_ShopCommodityList,
       EnvironmentalEventKey, FaceItemEventKey, F2C_JingJiGloryDoor, F2C_AddCountGloryDoor, F2C_QuitAttackGloryDoor,
       F2C_AttackGloryDoor, F2C_GloryDoorInfo, F2C_BeginExploreKaiKe, F2C_BeginExploreNaiLi,
       F2C_BeginExploreShiGuangFeiShi, F2C_BeginExploreTreasureArmy, F2C_ExploreTreasureArmyInfo, F2C_CancelAutoTrading,
       F2C_SettingAutoTrading, F2C_BuyWarBeas, F2C_WarBeasResInfo, F2C_ResetWarBeastChallenge,
       F2C_BeginWarBeastChallenge, F2C_WarBeastChallengeData, F2C_OpenMonthCard, F2C_GetFirstTopUpInfo,
       F2C_FirstTopUpInfo, F2C_GetVipItem, F2C_VipItemData, F2C_PlayerWarBeastUpdateData, F2C_WarBeastEquipUpLv,
       F2C_DillWarBeast, F2C_HeroAddWarBeast, F2C_WarBeastFangSeng, F2C_HeroForgetSkill, F2C_WarBeastSkillCell,
       F2C_WarBeastUpStar, F2C_WarBeastPlay, F2C_WarBeastFeed, F2C_InformWarBeastData, F2C_ResolveEquitData,
       F2C_StudyUnionTechnology, F2C_UnionData, F2C_UnionTechnologyDonateRes, F2C_UnionDonateResEvent,
       F2C_UnionDonateRes, F2C_UnionEventStrList, F2C_GetUnionTerritoryData, F2C_CUpLevelUnionBuildins,
       F2C_CreateUnionTerritory, F2C_RepairFuWeng, F2C_BeginArtifice, F2C_ExchangeWarAdamAttNengLiang,
       BarracksCityEnevt, W2C_InformBesiegeCityBocount, F2C_PostHouseStates, F2C_OpenPostHouse, F2C_PostHouse,
       F2C_AddTalentPoint, F2C_StudyForgetTalent, F2C_GetTalentInfo, F2C_GetTalentMedal, F2C_GetTalentMedalInfo,
       W2C_InformTalentList, F2C_AddGatherCount, F2C_GatherCount, F2C_ArenaAdAddCount, W2C_InformSLGTitleList,
       CreateUnitFinishEvent, F2C_WildMonsterAdAddCount, F2C_WildMonsterCount, F2C_C2F_LockHeroJiangCard, UseSkillEvent,
       AllHarvest, F2C_UseCreateAccoun, F2C_NewCreateAccoun, F2C_NewAccounList, F2C_TransportItem,
       F2C_InformFacilityData, F2C_BuyArmyProvisions, F2C_CityDefenseHeroWorkFinish, F2C_AddCityDefenseHeroWorkNum,
       F2C_CityOutHeroWork, F2C_CityOutDefenseHeroData, F2C_GetPlayerSuburbDatas, F2C_InformPlayerChallengeEnd,
       M2C_EnterWarScene, F2C_InformPlayerBuffDatas, F2C_InformPlayerDamageDect, F2C_InformPlayerSkillAttData,
       M2C_HeroUseSkill, W2C_InformHeroUseHpMpEffect, M2C_UnitRecoverHp, F2C_InformPlayerAttData, ChallengeHeroEvent,
       G2C_RequestEnterBattleground, F2C_InformPlayerEnterChallenge, F2C_ChallengeAdAddCount, F2C_ChallengeApply,
       F2C_ChallengeInfo, F2C_DischargeTreasures, F2C_AwardTreasures, F2C_ExchangeTreasures, F2C_HaveTreasures,
       F2C_LockWuJiangTreasure, F2C_LockWuJiangExplore, F2C_SendInformExploreFinish, F2C_ZongZiWuJiangExplore,
       F2C_WuJiangExplore, F2C_ExploreTreasuerInfo, F2C_AdAddUserCardBag, F2C_UplvUserCard, F2C_SendCellUserCard,
       F2C_SendCardItemData, F2C_SendBuyUserCard, F2C_SendRefreshUserCard, F2C_SendUserCards, F2C_DestroyTemple,
       F2C_MerchantMomentBack, F2C_TradingSellItem, F2C_TradingMerchantBuyItem, F2C_TradingMerchantSellItem,
       F2C_MerchantLoadMoney, F2C_MerchantLoadingUnloading, F2C_InformTerritoryPos, F2C_InformWorldBuildins,
       UpdateWSMapBuildinsIconEvent, UpdateSMapBuildinsIconEvent, UpdateFSMapBuildinsIconEvent, F2C_ConsecrateTemple,
       F2C_TempleDBInfo, W2C_InformTempleData, F2C_SettimgBishop, F2C_GiveInCharity, F2C_CancelStudyTechnology,
       F2C_RenameName, F2C_MerchantWashAttPoint, W2C_InformMerchantData, F2C_DismissalBishop, F2C_MerchantDepart,
       F2C_DismissalMerchant, F2C_MerchantAddAttPoint, F2C_SpeedUpImmediatelyFinish, F2C_RecruitMerchant,
       F2C_RecruitBishop, W2C_InformBishopData, InformTavernData, F2C_DismissalSoldier, F2C_CancelDrillSoldier,
       LoadResEventKey, F2C_UpLevelBuildins, UpdatePeopleEventKey, InformPlayerSoldierDrillFinish, DrillSoldier,
       InformFiefTechnologyFinish, UpdateUpLevelTechnologyEvent, S2C_InformFiefBuildFinish, UpdateBuildingUpLVEvent,
       UpdateBuildingEvent, G2C_UploadingPeople, G2C_EraEvolutionPanel, F2C_CreateRole, F2C_BRoleAddExpball,
       ActivateMusicEvent)

EVENTS(F2C_SendCityWarClearData, C2F_SendCityWarSoldier, F2C_SendWarCitySoldierTechnologyData, F2C_PlayerCityData,
       HouseHintEvent, F2C_ChangeHuiZang, C2F_SendConfirmPlayerDeal, F2C_ConfirmPlayerDeal, C2F_SendRefusePlayerDeal,
       C2F_SendPlayerCloseDeal, F2C_PlayerCloseDeal, F2C_PlayerDelDealItem, C2F_SendPlayerDealItem, F2C_PlayerDealItem,
       C2F_BeginPlayerDeal, C2F_HavePlayerDeal, F2C_HaoHua_card_get, F2C_HaoHua_card_info_resp,
       F2C_RestoreBindingAccount, F2C_BindingAccount, F2C_SettingHeroAutoArena, F2C_SendHeroAutoArenaInfo,
       F2C_BuyArenaItem, F2C_UsserArenaInfo, C2F_BuyHeroChangeAppearance, F2C_HeroChangeAppearance,
       F2C_BattlegroundUserData, F2C_BuyBattlegroundAward, ReviveUnitEvent, ClickUnitEvent, W2C_OwnBattlegroundInfo,
       UnitCardEvent, W2C_OccupyFlagData, W2C_BattlegroundOccupyFlag, F2C_AddBattleground, F2C_BattlegroundInfo,
       F2C_Season_card_buy, F2C_Season_card_get, F2C_Season_card_info_resp, F2C_activity_mall_status_resp,
       F2C_Yaer_card_info_resp, F2C_Yaer_card_buy, F2C_Yaer_card_get, CosReadDataState, CosReadDataBar,
       C2F_FriendsResources, F2C_SendFriendsResources, OnAdEvent, NoLoginSteam, C2F_SteamGetReport, F2C_BuyExtremity,
       F2C_AddCountExtremity, F2C_ExtremityInfo, F2C_AttackExtremity, F2C_MyAuction, F2C_AuctionInfo,
       F2C_BuyCouponActivity, F2C_CouponActivityList, F2C_SettingOfficialPost, F2C_TranscriptCityDoudueAward,
       W2C_TranscriptCityDamage, LoadEvent, F2C_OpenTranscriptCity, F2C_DiscardWarAdam, F2C_WarAdamConversion,
       F2C_SettingAutoBuildData, F2C_InformPlayerEnterBattleground, F2C_InformFiefPropsTimeEnd, F2C_SettingAutoData,
       F2C_AutoSettingMestBoss, F2C_FeifPutInSoldierEquip, C2F_PlunderState, F2C_ExchangeCookbook,
       W2C_InformForgingCooking, F2C_CityDefenseSetting, F2C_CityDefenseHeroData, W2C_InformGetItemList,
       S2C_InformPropsData, S2C_SlgPlayerCastleInfo, F2C_SendChatMessage, DownloadFailed, F2C_GetAdTimerAward,
       G2C_GetTodayAddGold, DischargeHeroSoldiert, HandleSaveBtnEvent, G2C_GetPlayerOnLineNumble, F2C_PlayerAddUnion,
       F2C_SLGMailRedPoint, F2C_AuctionItemList, F2C_AuctionItem, F2C_MyAuctionItemList, F2C_BuyAuctionItem,
       F2C_StopCellAuctionItem, F2C_SearchAuctionItem, F2C_SlgMailData, F2C_GetSlgMailItem, F2C_SlgMailDatas,
       F2C_ArenaApply, F2C_UnionTechnologyUpLv, F2C_UnionTechnologys, F2C_RefreshTavern, F2C_GetGuaJiTimeCount,
       F2C_AddGuaJiTime, F2C_GetGuaJiAward, G2C_LoginGate, F2C_MapMoveUnit, F2C_MiracleStates, F2C_MestBossRoomBeginWar,
       F2C_MestBossRooms, F2C_MestBossCreateRoom, F2C_AddMestBossRoom, F2C_QuitMestBossRoom, F2C_MestBossRoomHeros,
       F2C_MestBossRoomSceletAuto, F2C_MestBossBackHeros, F2C_NestBossHeroClearCD, F2C_HeroMoveTargetPos,
       F2C_MestBossHero, MassMiracleEvent, UpdatePlayerHeroState, F2C_UnionAddEio, G2C_SendShowTips,
       F2C_NationMiracleWarList, F2C_MiracleInfo, F2C_DeclareWarMiracle, S2C_SLGMiracleBrackNation,
       F2C_MarchPreciseMove, F2C_MassDefenseMiracleHeros, F2C_MassAttackMiracleHeros, F2C_DeclareWarMiracleText,
       S2C_DelectSLGEvent, F2C_GetFeifTask, F2C_FeifTasks, F2C_InformPlayerBattlegroundEnd, ShowServantEvent,
       W2C_WarUseMedicament, M2C_UnitWarEscape, InformChangeBattaleData, W2C_StartReadyBattle, WorldMapExpeditionEvent,
       U2C_BuyUnionShopItems, U2C_UnionShopItems, W2C_AddSLGMedicine, AllocationSoldiert, UpdatePlayerSoldier,
       S2C_SLGUseBagItem, F2C_GetMoveRefugee, UpdateUserResEvent, SecletUnitsEvent, SecletUnitEvent, UnitDisposeEvent,
       EffectSystemSettingEvent, BattleShowUiEvent, ShowUnitCollisionBtnEvent, PlayerUnitSystemSettingEvent, Prot16001,
       SetttingHpStyle, MainPlayerUpdateHpMpEvent, RelieveSecletGroupHeroUnitEvent, RelieveSecletHeroUnitEvent,
       UpdateMainPlayerHealthEvent, UseSkillSucceedEvent, AddExpMainUserEvent, MainPlayerMoveFinishEvent,
       FindPathingEvent, UnitAtMapTagIconRemoveEvent, SecletEnemyUnitEvent, F2C_ShopGiveItem, W2C_RemoveSLGMedicine,
       F2C_TroopDeploymentOrderHero, F2C_HeroRankingDatas, BeginBuilding, SceneData, PlantEvent, DrillSoldierEvent,
       RandomTavernHore, BeginRandomTavernHore, UpdateExpeditionSoldier, UpdateExpeditionHero, PutWarrior,
       StartBattleForHero, EndBattleForHero, BattleWin, BattleDeadMsg, PutOnDemountEquip, SmallMapClose,
       GamePatternEvent, EditorBuildOkEvent, CropResYield, WheatGrowState, PutInWarehouse, GoodsHaveChange,
       PutInTradingPost, PutInMill, MillYeildFood, MillYeildFoodQueue, MillYeildArmyFoodQueue, PutInBazaar,
       PutInHouseGoods, HouseGetPeople, HouseGoodsAndScrve, ClayHaveOneEnd, BuildingStatusEvent, LoggingCampStatusEvent,
       LacquerwareStatusEvent, KilnStatusEvent, SilkStatusEvent, SaltMineStatusEvent, TransportClayToWarehouse,
       CropCreateHaveUpdate)

EVENTS(HuntsmanTentStatusEvent, FishingPortStatusEvent, FisherStatusEvent, QuarryStatusEvent, StoneStatusEvent,
       CopperFurnaceStatusEvent, CopperStatusEvent, IronFurnaceStatusEvent, IronStatusEvent, SteelFurnaceStatusEvent,
       PaperMakerStatusEvent, MintageStatusEvent, PrintWorksStatusEvent, BrassWarePlantStatusEvent,
       JadeWarePlantStatusEvent, HouseUpLevelEvent, ConfucianTempleEvent, ShopWeaponsEvent, LevyDutyEvent,
       RacelineIsWaterEvent, EndTradeRequestEvent, EndTradeRequestStateEvent, RacelineIsWaterStateEvent,
       UpdateGreatWallEvent, UpdateSoilEvent, MillitaryCampEvent, MillitaryCampCraterSoldierEvent, EditoStateEvent,
       PlaceInSoldierEditoEvent, BeginCombatEvent, CombatUpdateSolierCountEvent, CombatUpdateSolierCountToPlaneEvent,
       CombatUpdateEnemySolierCountToPlaneEvent, CombatResultEvent, WallGateHaemalStrand, StrongholdFlagHaemalStrand,
       CityPeopleMoveTimerEvent, SceneWayEvent, HouseCantTaxes, PanelBeginTaxes, HousePeopleFlyEvent,
       CropsCantHarvestEvent, BeginCropsHarvestEvent, BuildBeginHaveDebuffEvent, BuildBeginCollapseEvent,
       ThiefPilferSucceedEvent, PlagueDeadPeopleEvent, RaidersKilledEvent, BeastKilledEvent, CityAppearDisasterEvent,
       CityGiveGiftEvent, CityTradeEvent, CityAlliancEvent, CityDataAidEvent, UpdateOtherCityInfoEvent,
       WonderUpLevelPanelEvent, WonderUpLevelEndEvent, WonderTheGreatWallEndEvent, ChapterUpLv, SettingLanguage,
       OtherCityRelation, MarchEndEvent, MarchUpdateEvent, CityMarchSoldierEvent, MarchComeHereEvent,
       MarchBackCityEvent, EnemyCityBeginAttakEvent, MarchEndBeginAttackEvent, MarchEndBeginAttackPlaneEvent,
       BattleSoundEvent, DieBattleSoundEvent, HelpBtnEvent, AdvertisingCountEvent, AdvertisingHintEvent,
       WeatherVariations, BeginWeatherVariations, DownloadCode, WayUseExtendCreate, RiverCreateEvent, TaskLeveUpEvent,
       TaskLeveUpdateEvent, CrystalFinishTaskEvent, StartLoginGameEvent, ClickCreateBuildEvent, GoldChangeEvent,
       GoldResChangeEvent, TaxesGoldChangeEvent, TradingPostGoldChangeEvent, UseAddGoldChangeEvent, NetRespEvent,
       NetRespErrorEvent, WebSocketRespEvent, UpdatePlayerResEvent, UseAddCrystalChangeEvent, UnlockFunctionEvent,
       get_emails_resp, MailRemindEvent, UpdateAllSoldierEvent, HarvestSoldierEvent, FriendUpdateEvent,
       SafetyBuildUpdateEvent, HarvestTaxesEvent, HarvestCropsEvent, HarvestProductEvent, PayAVisitPlayerEvent,
       RoleDataSetEvent, OnRewardVideoCached, RewardVideoAdClose, ReadCloudEvent, SaveCloudEvent, KickOffEvent,
       LoginBlockEvent, UpdateDefenseSoldier, MarchSoldierListEvent, BeltSoldierEvent, HarvestAllSoldierEvent,
       march_time_end_resp, request_support_resp, GreatWallUpdateEvent, protect_shield_resp, protect_shield_web_resp,
       CloseSpeedExpeditionPlane, GetShopListEvent, FinishTechnologySkillEvent, BeginTechnologySkillEvent,
       SpeedTechnologySkillEvent, combat_settlement_web_resp, chatInfoEvent, system_messageEvent, showChatInfoEvent,
       LoadRewardVideoResEvent, GetRewardVideoRewardEvent, RewardVideoPlayFinishEvent, RewardVideoOnErrorEvent,
       SendBagItemEvent, WaitPayEvent, MoveSceneClearEvent, TeamPlayerUpdateEvent, BackCityEvent, ShowDoubleHitEvent,
       TitleIntensifyEvent, MoveMapEvent, WarBossShowTxtEvent, BossChallengeEvent, LivingskillsShowTxtEvent,
       MedicineItemEvent, UpQuityEquitEvent, UseBagItemEvent, TranscriptShowTxtEvent, MakeMedicineEvent,
       R2C_RankingList, SettingShowUIEvent, ChangeHeadIconUIEvent, G2C_SaveItemData, G2C_SaveData, G2C_GetSaveData,
       AdNoInitEvent, F2C_GMAdCountUser, F2C_GetGiftPackAward, SucceedConnectTCP, NetworkError, F2C_GMFindOnLineUser,
       F2C_MGPlayerInfo, G2C_ChangeRoleData, F2C_Shopping_mall, F2C_month_card_info_resp, F2C_month_card_buy,
       F2C_month_card_get, F2C_max_Level, G2C_ChatData, F2C_CreateArchive, F2C_SettingPassword, F2C_account_login_id,
       F2C_SettingNationFlag, F2C_UnionList, F2C_CreateUnion, F2C_ApplyUnion, F2C_UnionUpLv, F2C_InformDissolveUnion,
       F2C_DissolveUnion, F2C_UnionInfo, F2C_ChangeUinonFlag, F2C_UnionMember, F2C_QuatUnion, F2C_UnionHaveMiracle,
       F2C_RemoveUnionMember, F2C_AmendUnionNotice, F2C_UnionLvMemberDonateRes, F2C_ApplyUnionMembers,
       F2C_ApplyUnionMemberState, F2C_InformApplyFriendRedPoint, F2C_FriendAppleDataList, F2C_ApplyFriendState,
       F2C_AddFriendDatable, F2C_DelFriend, F2C_UnionRankingList, F2C_UnionlimitsOfAuthority, F2C_InfRemoveUnionMember,
       F2C_UnionMapPoss, F2C_TavernData, F2C_PlayerHeroDatas)

#undef EVENTS
#undef EVENTS_NEXT
#undef EVENTS_AGAIN
} // namespace EventKey
