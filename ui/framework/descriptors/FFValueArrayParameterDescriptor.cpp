/*
 * Reads the elements of a fieldbus value array and writes new bytes to them through the DTM. The
 * setters all end in SetElements, which checks the indexes, builds one text for all writes and
 * sends it in a single call. The stored elements are not changed by a write; they show new values
 * only after the next load.
 */
#include "ui/framework/descriptors/FFValueArrayParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>

void CFFValueArrayParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& controlData) {
    // Cleared before the search, so a description without an array leaves no elements, while the
    // two type texts keep their last content.
    m_elements.clear();
    const auto array = controlData.selectSingleNode(u"//FFValueArray");
    if (!array)
        return;
    m_elementType = CGlobalUtilities::GetNodeValue(array, u"./@elementType");
    m_arrayValueType = CGlobalUtilities::GetNodeValue(array, u"./@valueType");
    for (const auto& element : array.selectNodes(u"./ArrayElement"))
        m_elements.push_back({.index = CGlobalUtilities::GetNodeValue(element, u"./@index"),
                              .value = CGlobalUtilities::GetNodeValue(element, u"./@value"),
                              .description = CGlobalUtilities::GetNodeValue(element, u"./@description")});
}

bool CFFValueArrayParameterDescriptor::SetElement(int32_t index, Bytes bytes) {
    // ElementWrite only views the bytes; they and this local need to last just until SetElements
    // returns, as the text is built within it.
    const ElementWrite write{index, bytes};
    return SetElements({&write, 1});
}

bool CFFValueArrayParameterDescriptor::SetElements(std::span<const ElementWrite> writes) {
    const auto exists = [&](const ElementWrite& write) {
        // The index is the position in the list, not the index text from the description.
        return write.index >= 0 && write.index < GetElementCount();
    };
    // All indexes are checked before anything is sent, so one bad index stops the whole group. An
    // empty group passes and sends "0;".
    return std::ranges::all_of(writes, exists) && WriteText(BuildWriteText(writes));
}

bool CFFValueArrayParameterDescriptor::SetAllElements(Bytes bytes) {
    std::vector<ElementWrite> writes;
    writes.reserve(m_elements.size());
    for (int32_t index = 0; index < GetElementCount(); ++index)
        writes.push_back({index, bytes});
    return SetElements(writes);
}

bool CFFValueArrayParameterDescriptor::SetElementFromHex(int32_t index, std::u16string_view hex) {
    return SetFromHex(index, 1, hex);
}

bool CFFValueArrayParameterDescriptor::SetAllElementsFromHex(std::u16string_view hex) {
    return SetFromHex(0, m_elements.size(), hex);
}

bool CFFValueArrayParameterDescriptor::SetFromHex(int32_t firstIndex, size_t count, std::u16string_view hex) {
    if (m_elements.empty())
        return false;
    // The first element sets the size for all. With "0A1B" there, one element takes 4 digits and
    // three elements take 12.
    const size_t digits = m_elements.front().value.size();
    if (digits % 2 != 0 || hex.size() != count * digits)
        return false;
    const auto bytes =
        ValueOr(std::optional<std::vector<uint8_t>>(), [&] { return CConversions::to_byte_array(hex); });
    if (!bytes)
        return false;

    // Two digits make one byte: with 4 digits, element 0 gets bytes 0 and 1, element 1 gets bytes
    // 2 and 3. The spans point into the converted bytes, which must outlive SetElements.
    const size_t length = digits / 2;
    std::vector<ElementWrite> writes;
    writes.reserve(count);
    for (size_t i = 0; i < count; ++i)
        writes.push_back({firstIndex + static_cast<int32_t>(i), Bytes(*bytes).subspan(i * length, length)});
    return SetElements(writes);
}

std::u16string CFFValueArrayParameterDescriptor::BuildWriteText(std::span<const ElementWrite> writes) {
    auto text = CConversions::uint64_to_string(writes.size()) + u';';
    for (const auto& write : writes)
        text +=
            CConversions::int_to_string(write.index) + u':' + CConversions::to_hex_string(write.bytes) + u';';
    return text;
}

bool CFFValueArrayParameterDescriptor::WriteText(std::u16string_view text) {
    Bstr error;
    // A refusal by the DTM arrives as an error text, not as a failed call, so both have to be
    // checked.
    CheckError(ParameterAccess()->SetEngineeringValue(m_writeViewMode, Tag(), Bstr(text).Get(), error.Out()));
    return error.View().empty();
}
