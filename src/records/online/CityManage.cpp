#include "records/online/CityManage.h"

CityManage& CityManage::Instance()
{
    static CityManage state;
    return state;
}
