/*
 * Makes the texts and small displays that the windows of shops and rewards share. Nothing is kept
 * between calls: each function works from its arguments and, where needed, from the tables, the
 * player's record or the platform of the moment. Most hand back finished text for a label or a
 * question, while ShowPack and ShowGain act on the screen at once.
 */
#include "windows/shops/Offers.h"

#include "common/ServerTime.h"
#include "common/Values.h"
#include "config/tables/ItemTables.h"
#include "framework/ZEngine.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"

std::string Offers::Lines(const std::vector<const char*>& keys)
{
    std::string text;
    // The line break goes before a key, and only once there is text, so none trails at the end and
    // an empty list gives an empty text.
    for (const char* key : keys) text += (text.empty() ? "" : "\n") + Say(key);
    return text;
}

void Offers::ShowPack(ItemGrid& grid, const Amounts& items)
{
    grid.least = ZCommonFunction::GetBagNeedMax(18, static_cast<int32_t>(items.size()), 6);
    grid.Show(items);
}

void Offers::ShowGain(const Amounts& gain)
{
    for (const auto& [item, num] : gain) EffectManager::Instance().AddUIFlyQueue(item, num, false);
    Hud::PlayEffect("4/pay_gold");
}

std::string Offers::PictureOfGoods(int32_t itemId)
{
    const itemProperty& item = itemAsset::Instance().GetProperty(itemId);
    return fmt::format("UI2/Item/{}/{}", item.type, item.icon);
}

std::string Offers::Date(int64_t seconds)
{
    const std::tm date = ZCommonFunction::StampToTimes(seconds);
    // std::tm counts years from 1900 and months from 0. The no-break space keeps date and time on
    // one line.
    return Say("{0}年{1:D2}月{2:D2}日\u00A0{3:D2}时{4:D2}分{5:D2}秒",
               {date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min, date.tm_sec});
}

std::string Offers::Period(int64_t start, int64_t end)
{
    using ZCommonFunction::StampToTimesFormats;
    return Labelled("1386", StampToTimesFormats(start)) + "\n" + Labelled("1387", StampToTimesFormats(end));
}

std::string Offers::WithWayToPay(std::string question, int32_t price)
{
    // With 30 points and a price of 50 the line is added; with exactly 50 it is not.
    if (!Hud::HasOffers() && Hud::Lord().remainingSum < price)
        question += "\n" + Say("不足的点数用贝壳支付，你有{0}贝壳。", {Hud::Lord().conch});
    return question;
}

std::string Offers::VideoHint()
{
    const GamePlatform store = ZEngine::Instance().gamePlatform;
    const bool sparesBeginners =
        store == GamePlatform::None || store == GamePlatform::Taptap || store == GamePlatform::HaoYouKuaiBao;
    // The text for these beginners leaves out whom to ask about buying points.
    if (sparesBeginners && Hud::IsBeginner())
        return Say("电脑版请前往QQ群下载，放在群文件那，观看视频成功后可以获得积分，积分可兑换极品奖励。勾选上看视频使"
                   "用随机奖励道具后观看视频成功后奖励为极品游戏道具");
    return Say("电脑版请前往QQ群下载，放在群文件那，需要购买点数可联系群主，观看视频成功后可以获得积分，积分可兑换极品"
               "奖励。勾选上看视频使用随机奖励道具后观看视频成功后奖励为极品游戏道具");
}
