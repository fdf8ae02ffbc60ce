#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_GMChangeUserData.h"
#include "protocol/F2C_GMMailSendMsgToUser.h"

namespace
{
// The consoles keep nothing: they read the replies from the events.
const MessageTable kConsoleMessages = {
    Row<F2C_GMMailSendMsgToUser>().Tip("1890"),
    Row<F2C_GMChangeUserData>().Tip("成功"),
};
} // namespace
