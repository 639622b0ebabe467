/*
 * Shows a percentage as a bar without text, in the progress bar's default range of 0 to 100.
 */
#include "platform/windows/controls/ProgressBar.h"

#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Peer.h"

#include <QProgressBar>

#include <algorithm>

namespace Toolkit {
namespace {

class ProgressBar final : public QProgressBar, public Peer {
public:
    ProgressBar()
        : Peer(static_cast<QWidget&>(*this)) {
        setTextVisible(false);
        // A new bar has no value yet and stands one below its minimum.
        setValue(0);
    }
};

} // namespace

Peer* NewProgressBar() { return new ProgressBar; }

} // namespace Toolkit

using namespace Toolkit;

void CProgressBarCtrl::SetPos(int position) const {
    // The toolkit ignores a value out of range: without the clamp, 120 would leave the bar where
    // it was.
    if (auto* const bar = Find<ProgressBar>(Handle()))
        bar->setValue(std::clamp(position, bar->minimum(), bar->maximum()));
}
