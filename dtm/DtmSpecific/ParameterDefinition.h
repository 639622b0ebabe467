// Makes a parameter from its row in the tables.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterRow.h"

class CParameterFactory;
class IVirtualMemory;

/// Null for a parameter that is in none of the tables, as the standard ones.
const Transmitter::ParameterRow* FindParameterRow(Transmitter::ParameterId id);

/// The factory works on the data set. The parameter gets its first value.
void DefineParameter(const Transmitter::ParameterRow& row, CParameterFactory& factory,
                     const IVirtualMemory& dataSet);
