/*
 * Holds the wording of the welfare offers as constants, mostly as lists with one string per line
 * and in a few cases as a single string. The figures in them are text only, so a change of the
 * real benefits has to be carried over here by hand. Being inline, each constant is one object
 * shared by all files that include the header.
 */
#pragma once

#include <vector>

/// What the welfare window says of its offers, a key for each line.
namespace WelfareTexts
{
using Lines = std::vector<const char*>;

// clang-format off
inline const char* const moreMonths = "<color=#4FFF17>特权：奖励可乘以剩下月数(最高只能乘12个月)，如开通二个月就是（奖励x2）,如果开通一年就是（奖励x12）。</color>";
// Ends with moreMonths, as seasonCard does, so an edit to that line changes both cards.
inline const Lines monthCard = {
    "购买后每天可在这里领取800点券,持续30天,并赠送30天的移民加速时间缩短80%,交易行出售和购买不受限制，开通两个月以上无需手动领取，系统将在凌晨0点自动领取。",
    "<color=#4FFF17>提示：购买后城市移民到来速度只有3秒以下。</color>", moreMonths};
inline const Lines seasonCard = {
    "购买后持续30天，每天可领取水晶x2000,金币x20000,可在此处直接领取，开通两个月以上无需手动领取，系统将在凌晨0点自动领取。",
    "<color=#4FFF17>特权：自动获取流民（无需手动点）</color>", moreMonths};
// One string, not Lines. By its own example, five months left turn the 4000 a day into 20000.
inline const char* const luxuryCard = "购买后每天可在这里领取4000点券,5000水晶，持续30天。购买两个月以上为自动领取。点券和水晶和参与竞技场与战场获得奖励可乘于当前剩下月数，无上限(如剩下5个月就是奖励x5，开通1个月没有加成)。";
inline const Lines noAdCard = {
    "购买后持续30天，每天有30次可免观看视频就能达成目标（金币，水晶，点券视频安卓端不适用）,开通两个月以上无需手动领取，系统将在凌晨0点自动领取,并且每天次数可再加上月数。如开通两个月是30+2=32，开通一年就是每天次数30+12=42次。请确保背包有空余容量。"};

inline const Lines safety = {"开通后可永久获得住宅周围不需要建造安全类建筑（如捕房，药店，哨塔）。", "<color=#4FFF17>特权：住宅周围无需建造安全类建筑。</color>"};
inline const Lines moreBuildings = {"开通后永久增加普通住宅100个，高级住宅100个，增加农业建筑建造上限各10个，增加工业建筑建造上限各10个，需用水晶购买。"};
inline const Lines moreLand = {"开通后可永久获得领地地图大幅度扩大，可容纳更多的建筑，不用再显的拥挤了。", "<color=#4FFF17>特权：领地地图大幅度扩大。</color>"};
inline const Lines moreCamps = {"开通后永久有效，可再建造3座营寨。。", "<color=#4FFF17>特权：开通后拥有一键升级房子。</color>"};
inline const Lines moreGold = {"开通后可永久有效，每天收税获得金币上限可增加150万。"};
inline const Lines moreTemples = {"开通后可建庙宇增加10个。"};

inline const char* const directLevelUp = "购买后直升45级，不但跳过等级任务，还赠送超值的资源大礼，并开启自由布局模式(不需要建造服务类建筑)，居民房无需服务类建筑也能升级与收税。";
// clang-format on
} // namespace WelfareTexts
