// The main screen asks for these at every start. Nothing has been signed or bought.

#include "protocol/C2F_EverydayActivity.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/F2C_EverydayActivity.h"
#include "protocol/F2C_SignEveryDayData.h"
#include "server/Rules.h"

namespace Server
{
namespace
{
const Rules kRules = {Accept<C2F_SignEveryDayData>, Accept<C2F_EverydayActivity>};
}
} // namespace Server
