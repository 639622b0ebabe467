// The edit buffer of a data set: a working copy in which edits collect until they are applied or discarded.
#pragma once

#include <cstdint>

class CBinaryBuffer;

class IParameterBufferAdministration {
public:
    virtual ~IParameterBufferAdministration() = default;

    /// A fresh copy of the main buffer; replaces an edit buffer that exists.
    virtual void CreateEditBuffer() = 0;
    /// Discards the unapplied edits; false without an edit buffer.
    virtual bool ResetEditBuffer() = 0;
    /// Discards only those edits that updaters made in response to values from the device.
    virtual void ResetUpdaterEdits() = 0;
    /// Copies the edit buffer into the main buffer. If they differed, marks the data set as modified and
    /// returns true.
    virtual bool ApplyEditBuffer() = 0;
    virtual bool EditBufferDiffers() const = 0;
    /// Copies the edit buffer, or the main buffer if there is no edit buffer.
    virtual void CopyBufferTo(CBinaryBuffer& target) const = 0;
    /// Throws std::length_error, and changes nothing, for a buffer of another length than the layout's.
    virtual void CopyBufferFrom(const CBinaryBuffer& source) = 0;
    /// The size of all parameters together, which a stored buffer must match.
    virtual uint32_t GetLayoutSize() const = 0;
    virtual bool IsModified() const = 0;
    virtual void MarkModified() = 0;
    virtual void ResetModified() = 0;
};
