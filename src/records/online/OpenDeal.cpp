/*
 * Keeps one deal for the whole program, made at first use.
 */
#include "records/online/OpenDeal.h"

OpenDeal& OpenDeal::Instance()
{
    static OpenDeal deal;
    return deal;
}
