#pragma once

#include "common/Requests.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/Asking.h"
#include "windows/NumberIn.h"
#include "windows/Words.h"

#include <optional>

/// What the consoles of operators and agents share. They check no rights: the server does.
namespace Console
{
template <class Number = int32_t>
std::optional<Number> Typed(const Control<ZCInputField>& field)
{
    return NumberIn<Number>(field->Text());
}

/// The player's id in the field; none, with a tip, when it can't be one.
std::optional<int64_t> TypedPlayer(const Control<ZCInputField>& field);

std::string ServerLine();
/// A moment's date and time, as the language writes them.
std::string When(int64_t seconds);
/// The key's text with year, month and day of the moment, and `more` behind them.
std::string Dated(std::string_view key, int64_t seconds, int32_t more = 0);
/// Where the buttons for before, after and now lead from a moment, by their index.
int64_t Stepped(int64_t seconds, int32_t button, int std::tm::* unit);

void Log(const char* text);

/// Acts on the reply, when it is a good one.
template <IsMessage Request>
void Ask(Request request, Owner owner, const char* log, std::function<void(const typename Request::Reply&)> action)
{
    const auto take = [log, action](const typename Request::Reply& reply)
    {
        Log(log);
        if (reply.error == 0) action(reply);
    };
    ZCommonFunction::Send(std::move(request), std::move(owner), take);
}

/// A list of labels, each a line.
class Lines final : public PanelPage
{
public:
    template <class Entry, class Time, class Describe>
    void ShowNewestFirst(std::vector<Entry> entries, Time time, Describe describe)
    {
        std::ranges::stable_sort(entries, std::greater(), time);
        lines.clear();
        for (const Entry& entry : entries) lines.push_back(describe(entry));
        S_Line->Refurbish(static_cast<int32_t>(lines.size()));
    }

private:
    List<ZCText> S_Line{this, "S_Line", &Lines::Fill};
    void Fill(int32_t index, ZCText& label) { label.SetText(lines[index]); }

    std::vector<std::string> lines;
};

/// The agents by their QQ numbers, to choose one. Hidden when there are none.
class Agents final : public PanelPage
{
public:
    void Show(std::vector<std::string> numbers);

    std::string secletqq;
    Listeners<> picked{this};

private:
    struct Agent final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button{this, "S_Button", &Agents::Pick};
    };
    List<Agent> F_PlayerItem{this, "F_PlayerItem", &Agents::Fill};

    void Fill(int32_t index, Agent& row);
    void Pick(int32_t index);

    std::vector<std::string> numbers;
};
} // namespace Console
