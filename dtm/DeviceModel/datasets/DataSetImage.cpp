/*
 * Copies both buffers by value and records each parameter's status next to a pointer to it, so the
 * data set and its parameters must outlive the image. Restore leaves the image unchanged and can
 * run more than once.
 */
#include "dtm/DeviceModel/datasets/DataSetImage.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"

using Buffer = IVirtualMemory::Buffer;

CDataSetImage::CDataSetImage(IVirtualMemory& dataSet)
    : m_dataSet(dataSet) {
    const CDataSetLock lock(dataSet);
    m_main = dataSet.GetBuffer(Buffer::Main);
    m_edit = dataSet.GetBuffer(Buffer::Edit);
    for (const int32_t id : dataSet.GetPrimitiveParameterIds()) {
        CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id);
        m_statuses.push_back({&parameter, parameter.GetValueState(), parameter.IsAvailable()});
    }
    const auto* administration = dataSet.GetBufferAdministration();
    // Without an administration the flag counts as unmodified, and Restore skips it.
    m_modified = administration && administration->IsModified();
}

void CDataSetImage::Restore() const {
    const CDataSetLock lock(m_dataSet);
    m_dataSet.GetBuffer(Buffer::Main) = m_main;
    m_dataSet.GetBuffer(Buffer::Edit) = m_edit;
    for (const auto& [parameter, state, available] : m_statuses) {
        parameter->SetValueState(state);
        parameter->SetAvailable(available);
    }
    // Set in both directions, because the flag may have changed either way since the image was
    // taken.
    if (auto* administration = m_dataSet.GetBufferAdministration())
        m_modified ? administration->MarkModified() : administration->ResetModified();
}
