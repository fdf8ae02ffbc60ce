#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AddGuaJiTime.h"
#include "protocol/F2C_BeginExploreKaiKe.h"
#include "protocol/F2C_BeginExploreNaiLi.h"
#include "protocol/F2C_BeginExploreShiGuangFeiShi.h"
#include "protocol/F2C_BeginExploreTreasureArmy.h"
#include "protocol/F2C_BuGetSignEveryDay.h"
#include "protocol/F2C_BuyCouponActivity.h"
#include "protocol/F2C_BuyEverydayActivity.h"
#include "protocol/F2C_CouponActivityList.h"
#include "protocol/F2C_ExploreTreasureArmyInfo.h"
#include "protocol/F2C_GetGuaJiAward.h"
#include "protocol/F2C_GetGuaJiTimeCount.h"
#include "protocol/F2C_GetSignEveryDay.h"
#include "protocol/F2C_LimitActivityAward.h"
#include "protocol/F2C_LJGetSignEveryDay.h"
#include "protocol/F2C_UseGuaJiTimeAward.h"
#include "records/online/CityManage.h"

namespace
{
void OnIdleReward(CityManage& city, const F2C_GetGuaJiAward& msg) { city.mUserData.guajistarttime = msg.time; }

void OnInstantReward(CityManage& city, const F2C_UseGuaJiTimeAward& msg) { city.mUserData.guajistarttime = msg.time; }
void OnIdleHour(CityManage& city, const F2C_AddGuaJiTime& msg) { city.mUserData.addguajitime = msg.addTime; }

void OnIdleCap(CityManage& city, const F2C_GetGuaJiTimeCount& msg)
{
    city.mUserData.guajitotaltime = msg.guajitotaltime;
}

// clang-format off
const MessageTable kRewardMessages = {
    Row<F2C_GetGuaJiAward>             ("获得挂机奖励", OnIdleReward).Raises("G2C_ChangeRoleData"),
    Row<F2C_UseGuaJiTimeAward>         ("获得挂机奖励减少100分钟", OnInstantReward),
    Row<F2C_AddGuaJiTime>              ("获得挂机奖励减少100分钟", OnIdleHour),
    Row<F2C_GetGuaJiTimeCount>         ("挂机奖励加时间次数", OnIdleCap),
    Row<F2C_CouponActivityList>        ("点券活动列表"),
    Row<F2C_BuyCouponActivity>         ("购买点券活动"),
    Row<F2C_LimitActivityAward>        ("限时活动"),
    Row<F2C_BuyEverydayActivity>       ("购买每日1元活动"),
    Row<F2C_GetSignEveryDay>           ("领取每日签到"),
    Row<F2C_BuGetSignEveryDay>         ("领取每日补签"),
    Row<F2C_LJGetSignEveryDay>         ("领取累积补签"),
    Row<F2C_ExploreTreasureArmyInfo>   ("探宝奇兵"),
    Row<F2C_BeginExploreTreasureArmy>  ("探宝奇兵"),
    Row<F2C_BeginExploreShiGuangFeiShi>("探宝奇兵 时光飞逝"),
    Row<F2C_BeginExploreNaiLi>         ("探宝奇兵 耐力"),
    Row<F2C_BeginExploreKaiKe>         ("探宝奇兵 开拓"),
};
// clang-format on
} // namespace
