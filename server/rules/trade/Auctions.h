#pragma once

namespace Server
{
/// The player is shown a page of the auction house's lots, as when he enters it.
struct LotsViewed
{
};
} // namespace Server
