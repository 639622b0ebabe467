#include "dtm/fdtbase/DTMLog.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/documents/IDTMBaseCallback.h"

void CDTMLog::Error(const CBaseException& error) const {
    GetLogger().Log(LOG_LEVEL_ERROR, m_dtm.Callback_GetTag(), error.GetSource(), error.GetMessage(),
                    error.GetDescription());
}

bool CDTMLog::CheckFrameCall(HRESULT result, Text failure, const Place& place) const {
    if (FAILED(result))
        Error(failure, CConversions::long_to_string(result), place);
    return SUCCEEDED(result);
}

void CDTMLog::Write(LogLevel level, Text message, Text detail, const Place& place) const {
    if (GetLogger().IsOn(level))
        GetLogger().Log(level, m_dtm.Callback_GetTag(), FormatSourceLocation(place), message, detail);
}

void CDTMLog::LogCaught(const Place& place) const { DescribeCaught(place).Log(m_dtm.Callback_GetTag()); }
