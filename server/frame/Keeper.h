#pragma once

#include "server/frame/Journal.h"
#include "server/frame/RecordText.h"

#include <map>

namespace Server
{
class Player;
class Realm;
struct Rule;

/// Who has records, and to whom events happen: a player, or the realm for what all share.
class Keeper
{
public:
    Keeper(const Keeper&) = delete;

    /// His record of this class, a new one at first. Just change it: it is saved in a file with the class's name, and
    /// put back when the request is refused. Keep no reference into it beyond the request.
    template <class T>
    T& Get()
    {
        return *static_cast<T*>(Use(recordType<T>));
    }
    /// Only to read it, which costs less: look through everybody by `const Player*`.
    template <class T>
    const T& Get() const
    {
        return *static_cast<const T*>(Find(recordType<T>).value.get());
    }

    /// False while a file of his can't be opened. It is tried again every few seconds.
    bool IsInReach() const;

    Realm& realm;
    /// None for the realm.
    virtual Player* AsPlayer() { return nullptr; }

protected:
    /// The folder lies below the realm's.
    Keeper(Realm& realm, std::string folder) : realm(realm), folder(std::move(folder)) {}
    ~Keeper() = default;

    const std::string folder;

private:
    friend Realm;
    struct Record
    {
        const RecordType* type = nullptr;
        std::shared_ptr<void> value;
        std::shared_ptr<void> before; // while the work that uses it goes on
        std::string saved;

        bool HasChanged() const { return !type->isSame(value.get(), before.get()); }
    };

    void* Use(const RecordType& type);
    Record& Find(const RecordType& type) const;
    Record Load(const RecordType& type) const;
    std::string FileOf(const Record& record) const;
    void Save(Record& record, Journal::Changes& changes) const;

    mutable std::map<const RecordType*, Record> records; // read when they are first needed
    mutable std::filesystem::path outOfReach;            // the file that couldn't be opened
    mutable double triedAgainAt = 0;                     // in real seconds
};

/// A record that is used so often that its keeper has a member for it: `profile->gold` is `Get<Profile>().gold`.
template <class T>
class RecordMember
{
public:
    explicit RecordMember(Keeper& keeper) : keeper(keeper) {}
    RecordMember(const RecordMember&) = delete;

    T& operator*() { return keeper.Get<T>(); }
    T* operator->() { return &**this; }
    const T& operator*() const { return std::as_const(keeper).template Get<T>(); }
    const T* operator->() const { return &**this; }

private:
    Keeper& keeper;
};
} // namespace Server
