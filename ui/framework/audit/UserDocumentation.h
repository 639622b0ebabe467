// What a user interface contributes to the documentation of one of the DTM's functions.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// The DTM takes the element with EditSessionAction::StoreUserDocumentation.
class CUserDocumentation {
public:
    void Set(int32_t functionId, std::u16string_view documentation);
    /// A `UserDocumentation` element: before Set an empty one, for the function 0.
    std::u16string GetXML() const;

private:
    int32_t m_functionId = 0;
    std::u16string m_documentation;
    bool m_set = false;
};
