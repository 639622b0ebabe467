/*
 * Refuses the value operations that the base class demands, because an array or a collection has
 * no value; callers must go to its elements instead.
 */
#include "dtm/DeviceModel/parameters/CompositeParameter.h"

#include "dtm/DeviceModel/common/TextError.h"

namespace {
// Being noreturn, it lets the functions below end without returning a value.
[[noreturn]] void Refuse() { throw TextError(u"DATATYPE_UNSUPPORTED_OPERATION"); }
} // namespace

bool CCompositeParameter::SetRawData(const uint8_t*) { Refuse(); }
const uint8_t* CCompositeParameter::GetRawData() const { Refuse(); }
CValueWrapper& CCompositeParameter::GetValueWrapper() const { Refuse(); }
std::u16string CCompositeParameter::GetEngineeringValue() const { Refuse(); }
bool CCompositeParameter::SetFromEngineeringValue(std::u16string_view, std::u16string&) { Refuse(); }
std::u16string CCompositeParameter::GetUnitText() const { Refuse(); }
