#pragma once

#include "common/ServerTime.h"
#include "records/saves/Neighbours.h"

/// What is saved once for the device, whoever plays on it: when the taxes of each building were last collected.
class SaveCommon
{
public:
    /// Notes it for that building, by its id. Save the log afterwards.
    static void AddTaxes(int64_t id) { TaxesLog().TaxesTimeDict[id] = ZCommonFunction::GetNetworkTime(); }
    /// Read from its file at the first call.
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
