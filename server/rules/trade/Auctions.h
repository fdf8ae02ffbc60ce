#pragma once

namespace Server
{
/// The player has asked for a page of the auction house's lots, as he does when he enters it.
struct LotsViewed
{
};
} // namespace Server
