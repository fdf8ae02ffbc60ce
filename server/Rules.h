#pragma once

// All that a feature's file in rules/ needs of the server. docs/server.md shows how one is written.

#include "server/frame/Agenda.h"
#include "server/frame/Calendar.h"
#include "server/frame/Purse.h"
#include "server/frame/Refusal.h"
#include "server/frame/Rule.h"
