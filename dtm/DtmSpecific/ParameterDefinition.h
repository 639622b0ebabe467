// Makes a parameter from its row in the tables.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterRow.h"

class CParameterFactory;
class IVirtualMemory;

/// Null for a parameter that is in none of the tables, such as the standard HART parameters.
const Transmitter::ParameterRow* FindParameterRow(Transmitter::ParameterId id);

/// Creates the parameter with its initial value. The factory must be that of the data set.
void DefineParameter(const Transmitter::ParameterRow& row, CParameterFactory& factory,
                     const IVirtualMemory& dataSet);
