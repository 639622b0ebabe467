// The channels of a DTM as its parameter document lists them.
#pragma once

#include "platform/fdt/IFdtChannelCollection.h"
#include "platform/xml/Dom.h"

/// Puts `fdt:ChannelReferences` first into the document's `DtmDevice`, with each channel's id, protocols and
/// modes; nothing when there is no channel to list. A document with an `InternalTopology` gets no second
/// reference to a channel. Error: InvalidXml for a channel whose protocols document is not valid.
void AddChannelReferences(const IXMLDOMDocument2& document, IFdtChannelCollection& channels);
