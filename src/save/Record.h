#pragma once

#include "engine/Guarded.h"
#include "engine/TypeName.h"
#include "framework/Debuge.h"
#include "save/BataManager.h"

#include <memory>
#include <string>

/// Something that is kept for the player who is logged in.
class PlayerSlot
{
public:
    PlayerSlot(const PlayerSlot&) = delete;

    /// Saves what has changed and empties all slots. It is done by itself once another player has logged in.
    static void ClearAll();
    /// The same before another city takes the place of the player's: whoever is played next is looked through.
    static void Leave();
    /// Other files have taken the place of the player's. What the game holds is older, and none of it is saved.
    static void Quit();
    /// The game begins anew from the files as they are, and saves again: whenever a player enters it.
    static void Resume();

    /// The folder of the player's files; empty before the login, which means the default one.
    static std::string GetSaveUid();

protected:
    PlayerSlot();
    ~PlayerSlot();
    virtual void Clear() = 0;

    /// To be called before each use.
    static void CheckPlayer();
    static int64_t Player();
    static void SetForeignFileAside(const Save_File& record);
};

/// What a record needs beside being read.
template <class T>
struct RecordRules
{
    int64_t T::* owner = nullptr;        // whose it is: the file of another player is set aside
    void (*begin)(T& record) = nullptr;  // fills a new record
    void (*resume)(T& record) = nullptr; // tidies one that was read
    const char* log = nullptr;           // told before it is read
};

/// A record of the player, read from its file at the first use.
///
///     Record<DataBag> mDataBag{{.owner = &DataBag::uid}};
///     mDataBag->Bags.clear();
///     mDataBag.AddSaves();
///
/// A reference into it holds until another player logs in.
template <class T>
class Record : public PlayerSlot
{
public:
    Record(RecordRules<T> rules = {}) : rules(rules) {}

    T& operator*()
    {
        CheckPlayer();
        if (!record) Read();
        return *record;
    }
    T* operator->() { return &**this; }

    /// Marks it changed, for the next save.
    void AddSaves() { BataManager::AddSaves(**this); }
    /// The same, and saves in a moment.
    void SaveSoon()
    {
        AddSaves();
        BataManager::Instance().BeginSaveData();
    }
    /// The next use reads the file anew. What wasn't saved is lost.
    void Clear() override { record = nullptr; }

private:
    void Read()
    {
        if (rules.log) Debuge::LogError(rules.log);
        record = std::make_unique<T>(); // at once, because what fills it may look here
        Guarded(TypeName<T>(), [this] { Fill(record->ReadFile(GetSaveUid())); });
    }
    void Fill(bool isRead)
    {
        if (isRead && rules.owner && record.get()->*rules.owner != Player())
        {
            SetForeignFileAside(*record);
            record = std::make_unique<T>();
            record->GetLocalPath(GetSaveUid());
            isRead = false;
        }
        if (isRead)
        {
            if (rules.resume) rules.resume(*record);
            return;
        }
        if (rules.owner) record.get()->*rules.owner = Player();
        if (rules.begin) rules.begin(*record);
        if (rules.owner) BataManager::SaveNow(*record);
    }

    const RecordRules<T> rules;
    std::unique_ptr<T> record;
};
