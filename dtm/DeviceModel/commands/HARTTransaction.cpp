/*
 * Copies the items of a transaction and looks up its overriding response codes.
 */
#include "dtm/DeviceModel/commands/HARTTransaction.h"

#include <algorithm>

void CHARTTransaction::SetItems(std::span<const CTransactionItem> request,
                                std::span<const CTransactionItem> response) {
    m_requestItems.assign(request.begin(), request.end());
    m_responseItems.assign(response.begin(), response.end());
}

// Takes the first match; the pointer leads into the static table, not into this object.
const CHARTResponseCode* CHARTTransaction::GetResponseCode(uint8_t code) const {
    const auto found = std::ranges::find(m_responseCodes, code, &CHARTResponseCode::code);
    return found == m_responseCodes.end() ? nullptr : &*found;
}
