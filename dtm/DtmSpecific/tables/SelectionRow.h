// How the tables say which commands read and write a parameter.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <cstdint>
#include <initializer_list>

namespace Transmitter {

struct CommandChoice {
    int32_t command;
    int32_t transaction = 0;
    /// Stored into transmitter_variable_code, one after the other, before the command is used; the last one
    /// is the variable to which the parameter belongs.
    std::initializer_list<int32_t> variables = {};
};

struct SelectionRow {
    ParameterId id;
    std::initializer_list<CommandChoice> read = {};
    std::initializer_list<CommandChoice> write = {};
};

} // namespace Transmitter
