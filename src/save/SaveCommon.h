#pragma once

#include "common/ServerTime.h"
#include "records/saves/Neighbours.h"

/// Records of the device rather than of a player.
class SaveCommon
{
public:
    /// The taxes of that building were collected now. The caller saves.
    static void AddTaxes(int64_t id) { TaxesLog().TaxesTimeDict[id] = ZCommonFunction::GetNetworkTime(); }
    static struct TaxesLog& TaxesLog()
    {
        static struct TaxesLog log = []
        {
            struct TaxesLog read;
            read.ReadFile();
            return read;
        }();
        return log;
    }
};
