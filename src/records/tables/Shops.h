#pragma once

#include "records/tables/BaseAssetProperty.h"

/// An offer of the city's shop.
struct ShopDataProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    std::string icon;
    int sub_type = 0; // 2: not among the goods of type 1
    int type = 0;     // 2: may run out after `time`
    int item_id = 0;  // row of itemAsset
    int crystal = 0;  // price of `numble` pieces
    int numble = 0;
    int is_show = 0; // 1: on sale
    int sort = 0;
    int classify = 0;
    int small_type = 0;
    int time = 0; // seconds; above 0 it runs out

    MEMBERS_AND(BaseAssetProperty, name, describe, icon, sub_type, type, item_id, crystal, numble, is_show, sort,
                classify, small_type, time)
};

using shopProperty = ShopDataProperty;

/// An offer of the territory's shop.
struct SLGShopDataProperty : BaseAssetProperty
{
    int item_id = 0;
    std::string name;
    int type = 0; // tab; 4 is the special one
    int s_type = 0;
    int hot = 0;
    int price = 0;
    int total = 0; // price before the discount
    float discount = 0;
    int currency = 0;
    int give = 0; // 1: can be a gift
    int buy = 0;
    int show = 0; // 1 hides it
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, item_id, name, type, s_type, hot, price, total, discount, currency, give, buy, show,
                describe)
};

/// An offer of the coupon mall.
struct mallProperty : BaseAssetProperty
{
    std::string name;
    int type = 0; // tab
    std::string icon;
    int get_num = 0;
    int coupon = 0;

    MEMBERS_AND(BaseAssetProperty, name, type, icon, get_num, coupon)
};

/// A recharge package.
struct recharge_avaProperty : BaseAssetProperty
{
    int ava = 0;   // ingots
    int money = 0; // price
    int us = 0;
    int count = 0; // price in the desktop store

    MEMBERS_AND(BaseAssetProperty, ava, money, us, count)
};

/// A VIP level.
struct VipDataProperty : BaseAssetProperty
{
    std::string name;
    int money = 0;                    // recharged in all
    std::vector<Params> task_awarde;  // item, amount: once
    std::vector<Params> task_awardes; // item, amount: daily
    int moneys = 0;

    MEMBERS_AND(BaseAssetProperty, name, money, task_awarde, task_awardes, moneys)
};

/// An earlier form of the VIP levels.
struct player_vipProperty : BaseAssetProperty
{
    int ava = 0;
    std::vector<IdNum> award;
    std::vector<IdNum> get_day;

    MEMBERS_AND(BaseAssetProperty, ava, award, get_day)
};

/// A reward for signing in.
struct SigninDataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;        // 1: by day of the month (id), 2: after `count` days
    int task_awarde = 0; // item
    int num = 0;
    int count = 0;

    MEMBERS_AND(BaseAssetProperty, name, type, task_awarde, num, count)
};

/// A day of the sign-in page.
struct signinProperty : BaseAssetProperty
{
    int item_id = 0; // row of ShopDataAsset
    int num = 0;
    int count = 0;

    MEMBERS_AND(BaseAssetProperty, item_id, num, count)
};

/// The price of an action, by id.
struct use_goldProperty : BaseAssetProperty
{
    int gold = 0;

    MEMBERS_AND(BaseAssetProperty, gold)
};

/// A gift.
struct giftProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    std::string val;
    std::string icon;

    MEMBERS_AND(BaseAssetProperty, name, describe, val, icon)
};

/// A welfare offer.
struct new_welfareProperty : BaseAssetProperty
{
    int crystal = 0;
    std::string describe;
    int ava = 0;

    MEMBERS_AND(BaseAssetProperty, crystal, describe, ava)
};

/// A coupon activity.
struct couponactivityProperty : BaseAssetProperty
{
    int type = 0;
    int itemid = 0;
    std::string name;
    std::string describe;
    int ava = 0;
    int64_t starttime = 0;
    int endtime = 0;
    std::string startstr;
    std::string endstr;
    int buycount = 0;
    int aheadday = 0;
    int maxcount = 0;
    int loopday = 0;

    MEMBERS_AND(BaseAssetProperty, type, itemid, name, describe, ava, starttime, endtime, startstr, endstr, buycount,
                aheadday, maxcount, loopday)
};

/// A coupon auction.
struct couponauctionProperty : BaseAssetProperty
{
    int type = 0;
    int itemid = 0;
    int ava = 0;
    int num = 0;

    MEMBERS_AND(BaseAssetProperty, type, itemid, ava, num)
};
