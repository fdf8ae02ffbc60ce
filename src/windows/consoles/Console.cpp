/*
 * Small helpers that consoles share: reading a player's number, wording dates and the server's
 * name, stepping a date, and a list of agents to pick from. Agents keeps its numbers and the
 * chosen one together, and Show redraws the rows from both.
 */
#include "windows/consoles/Console.h"

#include "config/tables/ClientTables.h"
#include "config/tables/LanguageTables.h"
#include "framework/PlayerManager.h"
#include "save/HotManage.h"
#include "social/ChatLinks.h"

#include <chrono>

namespace Console
{
std::optional<int64_t> TypedPlayer(const Control<ZCInputField>& field)
{
    // Only numbers above 0 pass. Otherwise he gets the tip, and the caller an empty result to
    // check for.
    if (const auto uid = Typed<int64_t>(field); uid > 0) return uid;
    DialogManager::ShowTips("UID=0");
    return std::nullopt;
}

std::string ServerLine()
{
    return Words::Say("当前服务器：") +
           Words::Say(ServerDataAsset::Instance().GetProperty(HotManage::GetCurrServerId()).name);
}

std::string When(int64_t seconds)
{
    const bool isChinese = langAsset::mLanguage == LanguageType::SimplifiedChinese;
    return isChinese ? ZCommonFunction::StampToTimesFormatCh(seconds)
                     : ZCommonFunction::StampToTimesFormats(seconds) + " ";
}

std::string Dated(std::string_view key, int64_t seconds, int32_t more)
{
    const std::tm date = ZCommonFunction::StampToTimes(seconds);
    // A tm counts years from 1900 and months from 0, so 124 and 0 become 2024 and 1.
    return Words::Say(key, {date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, more});
}

int64_t Stepped(int64_t seconds, int32_t button, int std::tm::* unit)
{
    // Button 0 goes back by one unit, 1 goes forward, and any higher one returns to the present.
    if (button > 1) return ZCommonFunction::GetNetworkTime();
    std::tm date = ZCommonFunction::StampToTimes(seconds);
    date.*unit += button == 0 ? -1 : 1;
    if (unit == &std::tm::tm_mon) // a month on from the 31st is that month's last day
    {
        // Adding months carries over the year: back from January, tm_mon is -1, which gives
        // December of the year before. Back from 31 March it gives February, and the day drops to
        // 28 or 29.
        const auto month = std::chrono::year(date.tm_year + 1900) / 1 + std::chrono::months(date.tm_mon);
        date.tm_mday = std::min<int>(date.tm_mday, static_cast<unsigned>((month / std::chrono::last).day()));
    }
    return ZCommonFunction::GetTimeStamp(date);
}

void Log(const char* text) { PlayerManager::Log(text); }

void Agents::Show(std::vector<std::string> next)
{
    // Taken by value, so Pick can pass numbers itself.
    numbers = std::move(next);
    Object().SetActive(!numbers.empty());
    F_PlayerItem->Refurbish(static_cast<int32_t>(numbers.size()));
}

void Agents::Fill(int32_t index, Agent& row)
{
    row.S_Text->SetText("QQ: " + ChatLinks::WithoutTags(numbers[index]));
    row.S_Button->setSpriteName(numbers[index] == secletqq ? "ui/button-red" : "ui/button-brown");
}

void Agents::Pick(int32_t index)
{
    // Stored before Show, because Fill colours the rows by it, and before picked, so that the
    // listener finds the new choice.
    secletqq = numbers[index];
    Show(numbers);
    picked();
}
} // namespace Console
