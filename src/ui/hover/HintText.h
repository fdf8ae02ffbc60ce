#pragma once

#include "common/Colours.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "records/Amounts.h"
#include "records/tables/Buildings.h"
#include "save/Holdings.h"

#include <functional>

struct res_awards_Data;

/// What the fillers of tooltips write with.
namespace HintText
{
/// The text of a key with its values.
template <class... Values>
std::string Say(std::string_view key, const Values&... values)
{
    return ZCommonFunction::TranslationString(key, Args(std::vector<Arg>{Arg(values)...}));
}

/// In a colour, given without "#"; nothing stays nothing.
inline std::string In(std::string_view digits, const std::string& text)
{
    return text.empty() ? text : ZCommonFunction::SetStrColor(text, digits);
}

/// Lines below each other; empty ones are left out.
struct Lines : std::string
{
    Lines(std::initializer_list<std::string> lines = {})
    {
        for (const std::string& line : lines) Add(line);
    }
    void Add(const std::string& line) { append(empty() || line.empty() ? line : "\n" + line); }
    void AddFirst(const std::string& line) { insert(0, empty() ? line : line + "\n"); }
};

inline std::string Level(int32_t lv) { return "Lv" + std::to_string(lv); }
inline const DB_ITEMDBProperty& ItemRow(int32_t itemId) { return DB_ITEMDBAsset::Instance().GetProperty(itemId); }
/// With something behind it, in its quality's colour.
inline std::string NameOf(const DB_ITEMDBProperty& item, const std::string& more = "")
{
    return ZCommonFunction::HeroQualityColor(Say(item.S16_NAME) + more, item.N2_SOURCE);
}

/// What an item does, and for how long.
std::string DescriptionOf(const DB_ITEMDBProperty& item);
/// Where, if it isn't from the bag.
std::string WhereUsed(const DB_ITEMDBProperty& item);
/// The building that makes such goods, or the cities that sell them. Empty where only hunts and gifts bring them.
std::string SourceOf(int32_t itemId, bool namesShop = true);
/// A refusal for want of that item, followed by where more of it comes from.
std::string Shortage(const std::string& refusal, int32_t itemId);
/// "Not enough: Clay 2/8, Wood 0/4. Comes from: Clay pit, Logging camp." Empty when there is enough.
std::string Lack(const Amounts& wanted, const std::function<int32_t(int32_t itemId)>& held = Holdings::Free);
/// Which era must come first, and where the player sees what it takes.
std::string WayTo(int32_t era);
/// Who gives what the mall doesn't sell. Empty for the city's goods, too.
std::string FromWhom(int32_t itemId);
/// "+20": what a rune gives.
std::string RuneValue(const DB_ITEMDBProperty& rune);
/// What a piece gives to the troops that it is for.
std::string TroopGifts(const DB_ITEMDBProperty& item);

// ---- Before a fight with a row of a table (FoeHints.cpp)

/// Who stands there. Troops of one kind are counted together.
std::string Enemies(const std::vector<Params>& troops);
/// What a victory brings: how much of it, and how often what doesn't always come.
std::string Spoils(const std::vector<res_awards_Data>& awards, const std::vector<int>& experience = {});
/// With `more` in front.
std::string Spoils(const Amounts& awards, std::vector<std::string> more = {});
} // namespace HintText
