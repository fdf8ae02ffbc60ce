/*
 * Turns rows into handlers. Tables enter themselves in one list as they are constructed,
 * RegisterAll gives each row to OpcodeTypeComponent, and an arriving message then runs through
 * Arrive, which leaves a mark that TellOfRecords takes up.
 */
#include "net/dispatch/MessageRow.h"

#include "framework/PlayerManager.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/Envelope.h"
#include "net/NetworkComponent.h"
#include "protocol/Dump.h"

#include <algorithm>

static bool hasCodeRun = false;

static void Arrive(const MessageRow& row, const SharedMessage& message)
{
    PlayerManager::Log(LogLineOf(row.type), row.logNumber);
    if (Envelope::IsRefusal(message) && !row.takesRefusals) return;
    // Marked before the call, so code that returns false or throws counts as well.
    hasCodeRun |= row.call != nullptr;
    if (row.call && !row.call(row.code, message.Data())) return;
    if (*row.tip) NetworkComponent::Instance().ShowTips(row.tip);
    PlayerManager::Send(std::string(row.type.name), {message});
    if (*row.event) PlayerManager::Send(row.event, {message});
}

void RegisterMessages(std::span<const MessageRow> rows)
{
    for (const MessageRow& row : rows)
        OpcodeTypeComponent::Instance().ProtocolsOpcodeAndAction(row.type, [&row](const SharedMessage& message)
                                                                 { Arrive(row, message); });
}

static std::vector<const MessageTable*>& Tables()
{
    // Made at first use, so a table constructed in another file finds the list whatever the order
    // of static initialisation.
    static std::vector<const MessageTable*> tables;
    return tables;
}

MessageTable::MessageTable(std::initializer_list<MessageRow> rows) : rows(rows) { Tables().push_back(this); }

void MessageTable::RegisterAll()
{
    for (const MessageTable* table : Tables()) RegisterMessages(table->rows);
}

void MessageTable::TellOfRecords()
{
    // The mark is cleared before the event is raised, so code that runs after that counts for the
    // next call.
    if (std::exchange(hasCodeRun, false)) PlayerManager::Send("RecordsTold");
}
