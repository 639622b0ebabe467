/*
 * Translates the command table into commands for the assembler, then the selection table into
 * identifiers for the selector. For each transaction, BuildCommand has BuildItems turn the request
 * and reply rows into items, filling in the access codes on the way. Both steps share one
 * LogErrors, so an error among the commands also leaves out the selections.
 */
#include "dtm/DtmSpecific/CommandInitializer.h"

#include "dtm/DeviceModel/commands/CommandAssembler.h"
#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/DtmSpecific/tables/Commands.h"
#include "dtm/DtmSpecific/tables/Selections.h"
#include "dtm/base/CatchOrder.h"

using namespace Transmitter;

namespace {

using Path = std::array<CIndexSpecification, 2>;

/// The static index paths to each member of the selected device variable.
constexpr auto pathsToMembers = [] {
    // One path for each member from 0 to LowerTrimPoint, the range that BuildItems may index with.
    // Path n first takes the element that transmitter_variable_code selects, then the fixed member
    // n.
    std::array<Path, LowerTrimPoint + 1> paths{};
    for (int32_t member = 0; member < std::ssize(paths); ++member)
        paths[member] = {{{transmitter_variable_code, true}, {member, false}}};
    return paths;
}();

std::vector<CTransactionItem> BuildItems(std::initializer_list<Item> rows, const AccessCodes& codes) {
    std::vector<CTransactionItem> items;
    for (const Item& row : rows) {
        switch (row.kind) {
        case Item::Kind::Parameter:
            items.push_back(CTransactionItem::Parameter(row.value, row.mask));
            break;
        case Item::Kind::Byte:
            items.push_back(CTransactionItem::Constant(static_cast<uint8_t>(row.value)));
            break;
        case Item::Kind::SelectedVariable:
            items.push_back(CTransactionItem::IndexedElement(transmitter_variables, pathsToMembers[row.value])
                                .WithReplyWidth(row.width));
            break;
        case Item::Kind::AccessCode:
            // One row becomes two constants, one for each byte: a code 01 02 adds 1 and then 2. A
            // value other than AccessCodeA selects code b.
            for (const uint8_t byte : row.value == AccessCodeA.value ? codes.a : codes.b)
                items.push_back(CTransactionItem::Constant(byte));
            break;
        }
    }
    return items;
}

CHARTCommand BuildCommand(const CommandRow& row, const AccessCodes& codes) {
    CHARTCommand command(row.number, {row.responseCodes.begin(), row.responseCodes.size()});
    int32_t number = 0;
    for (const TransactionRow& transaction : row.transactions) {
        // Transaction 0 is there from the start, so only later ones are added: three rows call
        // AddTransaction with 1 and 2, but SetItems with 0, 1 and 2.
        if (number > 0)
            command.AddTransaction(number);
        command.SetItems(number++, BuildItems(transaction.request, codes),
                         BuildItems(transaction.reply, codes));
    }
    return command;
}

} // namespace

void CCommandInitializer::Initialize() {
    LogErrors([&] {
        AddCommands();
        AddSelections();
    });
}

void CCommandInitializer::AddCommands() {
    for (const CommandRow& row : Commands)
        m_assembler.AddCommand(BuildCommand(row, m_accessCodes));
}

void CCommandInitializer::AddSelections() {
    const auto add = [this](ParameterId id, const CommandChoice& choice, CommandAccess access,
                            auto addPreset) {
        CCommandIdentifier identifier(choice.command, choice.transaction);
        // Each listed variable presets transmitter_variable_code, as a request item for a read and
        // as a response item for a write.
        for (const int32_t variable : choice.variables)
            (identifier.*addPreset)(transmitter_variable_code, variable);
        m_selector.AddCommandIdentifier(id, identifier, access);
    };
    for (const SelectionRow& row : Selections) {
        for (const CommandChoice& choice : row.read)
            add(row.id, choice, CommandAccess::Read, &CCommandIdentifier::AddRequestItem);
        for (const CommandChoice& choice : row.write)
            add(row.id, choice, CommandAccess::Write, &CCommandIdentifier::AddResponseItem);
    }
}
