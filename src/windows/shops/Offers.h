#pragma once

#include "records/Amounts.h"
#include "ui/blocks/ItemGrid.h"
#include "windows/Asking.h"
#include "windows/Words.h"

#include <optional>

class ItemGrid;

// What a window offers for money or as a reward is granted by a rule in server/rules/shops/. How to ask for a video, or
// for a skip where none plays, is seen in arena/SignUpPanel.h. A button that leads to money, a video or the chat group
// has a PlatformOffer in its layout, which hides it where there is none.

/// What the windows of shops, welfare and rewards have in common.
namespace Offers
{
using Words::Labelled, Words::MessageIn, Words::Say, Words::Tip;

/// Each key is a line.
std::string Lines(const std::vector<const char*>& keys);

/// In at least 18 cells, and whole lines of six.
void ShowPack(ItemGrid& grid, const Amounts& items);
/// Lets what the server has granted fly in, to the sound of coins.
void ShowGain(const Amounts& gain);
/// The path of the picture of one of the city's goods.
std::string PictureOfGoods(int32_t itemId);
/// With its time; in Chinese, with the words for year, month and day.
std::string Date(int64_t seconds);
/// When a card begins and ends, in two lines.
std::string Period(int64_t start, int64_t end);
/// A question that names a price in points. Where nobody sells points, it adds that shells stand in for missing ones,
/// and how many he has.
std::string WithWayToPay(std::string question, int32_t price);
/// For what no window sells.
inline void SendToGroupOwner() { Tip("请上Q群联系群主"); }
/// Why videos are worth watching.
std::string VideoHint();
} // namespace Offers
