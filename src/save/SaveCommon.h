#pragma once

#include "records/saves/Neighbours.h"

/// Records of the device rather than of a player.
class SaveCommon
{
public:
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
