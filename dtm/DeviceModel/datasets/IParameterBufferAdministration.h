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
    /// Copies the edit buffer into the main one, which it leaves in place; true, and the data set counts as
    /// modified, when they differed.
    virtual bool ApplyEditBuffer() = 0;
    virtual bool EditBufferDiffers() const = 0;
    /// The buffer in which typed values are read and written: the edit buffer, else the main one.
    virtual void CopyBufferTo(CBinaryBuffer& target) const = 0;
    /// Throws std::length_error, and changes nothing, for a buffer of another length than the layout's.
    virtual void CopyBufferFrom(const CBinaryBuffer& source) = 0;
    /// The bytes of all parameters together: what a stored buffer must have.
    virtual uint32_t GetLayoutSize() const = 0;
    virtual bool IsModified() const = 0;
    virtual void MarkModified() = 0;
    virtual void ResetModified() = 0;
};
