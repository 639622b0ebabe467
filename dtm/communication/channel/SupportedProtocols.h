// The bus protocols of a channel object.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class CSupportedProtocols {
public:
    /// Appends the protocol, also when it is there already.
    void Add(std::u16string_view id, std::u16string_view name);
    bool IsEmpty() const { return m_protocols.empty(); }
    /// Letter case is ignored.
    bool IsProtocolSupported(std::u16string_view id) const;
    /// The list as a document of the DTMProtocolsSchema.
    std::u16string GetXML() const;

private:
    struct Protocol {
        std::u16string id;
        std::u16string name;
    };

    std::vector<Protocol> m_protocols;
};
