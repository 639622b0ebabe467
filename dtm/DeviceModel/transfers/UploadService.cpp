/*
 * Runs an upload on top of CTransfer: PerformUploadFromDevice gives Run one callback that reads
 * and one that deals with the outcome. The reading goes from UploadParameters through
 * ReadParameters to UploadParameter, id by id, and a derived class can replace the first or the
 * last of these.
 */
#include "dtm/DeviceModel/transfers/UploadService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/text/Format.h"

namespace {
constexpr CTransfer::Texts UploadTexts{
    .progress = u"UPLOAD_SERVICE_PROGRESS",
    .started = u"Upload started.",
    .finished = u"Upload finished.",
    .aborted = u"Upload aborted. Before image was applied.",
    .failed = u"Error during Upload. Before image was applied.",
};
} // namespace

CUploadService::CUploadService(const CUpDownLoadEnvironment& environment)
    : CTransfer(environment, UploadTexts) {}

bool CUploadService::PerformUploadFromDevice(bool& aborted) {
    const Outcome outcome = Run(
        [this] {
            PrepareParameterList();
            UploadParameters();
        },
        [this](Outcome ended) {
            // Any outcome but an abort goes on to mark the data dirty, which has to come first
            // because the save request depends on it.
            if (ended == Outcome::Aborted)
                return;
            Environment().persistenceManager.SetDirty();
            Environment().persistenceManager.SaveRequestIfDirty();
        });
    // A false return with `aborted` false tells the caller that the upload failed.
    aborted = outcome == Outcome::Aborted;
    return outcome == Outcome::Finished;
}

void CUploadService::UploadParameters() { ReadParameters(ParameterIds().size()); }

void CUploadService::ReadParameters(size_t total) {
    // An empty list has no parameter to move the progress, so 50 is reported here.
    if (ParameterIds().empty())
        ReportProgress(50);
    ForEachParameter(total, [this](int32_t id) {
        UploadParameter(id);
        return Step::Done;
    });
}

void CUploadService::UploadParameter(int32_t id) {
    Environment().communication.ReadParameter(id, WhenHidden::Skip);
}

bool CUploadService::DiscardUnappliedData() {
    DiscardEdits(Environment().parameters.GetDataSet(OfflineDataSet));
    return true;
}

std::u16string CUploadService::DescribeFailure(int32_t id) const {
    return FormatText(GetLanguageSupport().GetText(u"UPLOAD_SERVICE_ERROR_READING_PARAM"),
                      {Environment().commonServices.GetLookupService().GetNameForID(id), id});
}
