#pragma once

#include "server/frame/RecordText.h"

#include <map>

namespace Server
{
class Player;
class Realm;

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

    Realm& realm;
    /// None for the realm.
    virtual Player* AsPlayer() { return nullptr; }

protected:
    /// Without a folder nothing is saved.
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
    };

    void* Use(const RecordType& type);
    Record Load(const RecordType& type) const;
    void Save(Record& record) const;

    std::map<const RecordType*, Record> records;
};
} // namespace Server
