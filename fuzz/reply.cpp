// Decodes arbitrary replies into parameters of every kind.
#include "dtm/DeviceModel/commands/CommandDataDisassembler.h"
#include "dtm/DeviceModel/common/CommonServices.h"
#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "tests/support/SmallDataSet.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using Item = CTransactionItem;
    static CCommonServices commonServices;
    static SmallDataSet target(commonServices);
    static constexpr CIndexSpecification bySelector[] = {{SmallDataSet::Selector, true}};
    static std::vector<Item> items{
        Item::Constant(254),
        Item::Parameter(target.Count),
        Item::Parameter(target.LowBits, 0x0F00),
        Item::Parameter(target.HighBits, 0x0F),
        Item::Parameter(target.Day),
        Item::Parameter(target.Selector),
        Item::IndexedElement(target.Variables, bySelector),
        Item::Parameter(target.Text),
        Item::Parameter(target.Gain),
        Item::Parameter(target.Unit),
    };

    // The first byte decides whether the rest are the reply's bytes or its text.
    if (size == 0)
        return 0;
    const std::span rest(data + 1, size - 1);
    const std::u16string reply =
        data[0] % 2 == 0 ? CConversions::to_hex_string(rest) : std::u16string(rest.begin(), rest.end());
    try {
        CCommandDataDisassembler(target.memory, nullptr).DisassembleResponse(items, reply);
    } catch (const std::exception&) {
    } catch (const CBaseException&) {
    }
    return 0;
}
