/*
 * Declares the tables for shops, recharging, sign-in, gifts and coupons. ShopDataAsset and
 * mallAsset prepare lists of pointers to their rows in InitData, and the getters return references
 * to those lists without a search; the other tables add nothing to the base.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Shops.h"

class ShopDataAsset final : public Table<ShopDataAsset, ShopDataProperty>
{
public:
    /* Holds the rows whose is_show is exactly 1, as they were at InitData; a later change to a row
       doesn't update it. */
    const Rows& OnSale() const { return mList; }

private:
    void InitData() override;
    Rows mList;
};

class shopAsset final : public Table<shopAsset, shopProperty>
{
};

class SLGShopDataAsset final : public Table<SLGShopDataAsset, SLGShopDataProperty>
{
};

class mallAsset final : public Table<mallAsset, mallProperty>
{
public:
    const Rows& GetList(int type) const { return GroupOf(Dict, type); }

private:
    void InitData() override;
    /* The rows by their type, as pointers that the table's own rows must outlive. */
    Groups Dict;
};

class recharge_avaAsset final : public Table<recharge_avaAsset, recharge_avaProperty>
{
};

class VipDataAsset final : public Table<VipDataAsset, VipDataProperty>
{
};

class player_vipAsset final : public Table<player_vipAsset, player_vipProperty>
{
};

class SigninDataAsset final : public Table<SigninDataAsset, SigninDataProperty>
{
};

class signinAsset final : public Table<signinAsset, signinProperty>
{
};

class use_goldAsset final : public Table<use_goldAsset, use_goldProperty>
{
};

class giftAsset final : public Table<giftAsset, giftProperty>
{
};

class new_welfareAsset final : public Table<new_welfareAsset, new_welfareProperty>
{
};

class couponactivityAsset final : public Table<couponactivityAsset, couponactivityProperty>
{
};

class couponauctionAsset final : public Table<couponauctionAsset, couponauctionProperty>
{
};
