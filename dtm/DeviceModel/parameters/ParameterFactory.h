// Creates parameters by type and puts them into a data set.
#pragma once

#include "dtm/DeviceModel/datasets/ValueType.h"

#include <cstdint>
#include <string_view>

class CBitEnumParameter;
class CDateParameter;
class CEnumParameter;
class CHARTIndexArray;
class CIndexParameter;
class CNumericParameter;
class CStandardCollectionParameter;
class CStringParameter;
class ICommonServices;
class IVirtualMemory;

/// The order of creation determines the layout of the data set's buffers. Each method returns the new
/// parameter, which the data set owns, or null, creating nothing, if the type does not suit the method. Names
/// must have static lifetime.
class CParameterFactory {
public:
    /// With common services, the names are registered with their lookup service.
    explicit CParameterFactory(IVirtualMemory& dataSet, ICommonServices* commonServices = nullptr)
        : m_dataSet(dataSet)
        , m_commonServices(commonServices) {}

    /// 1 January 2000.
    CDateParameter* CreateDateParameter(int32_t id, std::u16string_view name);
    CStringParameter* CreateStringParameter(int32_t id, std::u16string_view name, ValueType type,
                                            uint32_t length);
    CEnumParameter* CreateEnumParameter(int32_t id, std::u16string_view name, ValueType type);
    CBitEnumParameter* CreateBitEnumParameter(int32_t id, std::u16string_view name, ValueType type);

    CNumericParameter* CreateNumericParameter(int32_t id, std::u16string_view name, ValueType type);
    // A default is in engineering units and applied at once.
    CNumericParameter* CreateNumericParameterWithDefault(int32_t id, std::u16string_view name, ValueType type,
                                                         int32_t defaultValue);
    CNumericParameter* CreateRangedNumericParameter(int32_t id, std::u16string_view name, ValueType type,
                                                    double minimum, double maximum);
    CNumericParameter* CreateScaledNumericParameter(int32_t id, std::u16string_view name, ValueType type,
                                                    double minimum, double maximum, double scale);
    CNumericParameter* CreateNumericParameterWithRange(int32_t id, std::u16string_view name, ValueType type,
                                                       double minimum, double maximum, double scale,
                                                       double defaultValue);

    /// 1 to 4 bytes.
    CIndexParameter* CreateIndexParameter(int32_t id, std::u16string_view name, uint32_t byteSize);
    CHARTIndexArray* CreateHARTIndexArray(int32_t id, std::u16string_view name);
    CStandardCollectionParameter* CreateStandardCollectionParameter(int32_t id, std::u16string_view name);

private:
    template <class Parameter, class... Arguments>
    Parameter* Create(int32_t id, std::u16string_view name, Arguments... arguments);

    IVirtualMemory& m_dataSet;
    ICommonServices* m_commonServices;
};
