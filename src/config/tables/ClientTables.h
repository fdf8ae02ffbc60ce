#pragma once

#include "config/Table.h"
#include "records/tables/Client.h"

class languageAsset final : public Table<languageAsset, languageProperty>
{
public:
    const languageProperty* GetLanguagePro(int order) const;
};

class gamehintAsset final : public Table<gamehintAsset, gamehintProperty>
{
};

class server_hintAsset final : public Table<server_hintAsset, server_hintProperty>
{
};

class NoticeDataAsset final : public Table<NoticeDataAsset, NoticeDataProperty>
{
public:
    /// The first notice that is marked as new.
    const NoticeDataProperty* GetHaveNewPro() const;
};

class ChatsDataAsset final : public Table<ChatsDataAsset, ChatsDataProperty>
{
public:
    Rows GetList(int type) const;
};

class ServerDataAsset final : public Table<ServerDataAsset, ServerDataProperty>
{
};

class settingAsset final : public Table<settingAsset, settingProperty>
{
public:
    const Rows& GetTypeDict(int type) const { return GroupOf(TypeDict, type); }

private:
    void InitData() override;
    Groups TypeDict;
};

class DB_UISETUPAsset final : public Table<DB_UISETUPAsset, DB_UISTEUPProperty>
{
public:
    /// The effects of a kind of safe area.
    const DB_UISTEUPProperty& GetEffect(int kind) const;

private:
    void InitData() override;
};

class QQDataAsset final : public Table<QQDataAsset, QQDataProperty>
{
public:
    /// The id of the group that has a number; 0 for none.
    int GetQQ(std::string_view number) const;
};
