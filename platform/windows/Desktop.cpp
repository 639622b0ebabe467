#include "platform/windows/Desktop.h"

#include "platform/windows/WindowFunctions.h"
#include "platform/windows/qt/AddressOpener.h"
#include "platform/windows/qt/Conversions.h"
#include "platform/windows/qt/Embedding.h"
#include "platform/windows/qt/Graveyard.h"

#include <QDesktopServices>
#include <QFileDialog>
#include <QMessageBox>
#include <QPointer>
#include <QUrl>

using namespace Toolkit;

namespace {

std::function<bool(const QUrl&)> replacedOpener;

/// The toolkit separates patterns with blanks.
QString NameFilter(std::u16string_view filter) { return ToQt(filter).replace(";)", ")").replace(';', ' '); }

/// The toolkit's own accepts a name in a folder that does not exist.
class SaveDialog final : public QFileDialog {
public:
    using QFileDialog::QFileDialog;

    void accept() override {
        const QFileInfo file(selectedFiles().value(0));
        if (file.dir().exists())
            return QFileDialog::accept();
        auto* const warning =
            new QMessageBox(QMessageBox::Warning, windowTitle(),
                            "This folder does not exist:\n" + file.absolutePath(), QMessageBox::Ok, this);
        warning->setTextFormat(Qt::PlainText);
        warning->setAttribute(Qt::WA_DeleteOnClose);
        warning->open();
    }
};

} // namespace

std::optional<std::filesystem::path> GetSaveFileName(HWND owner, const SaveFileRequest& request) {
    QWidget* const widget = WidgetOf(owner);
    if (!widget)
        return {};
    const Graveyard::Delay delay;
    // On the heap: it is deleted with a window of the frame that goes meanwhile.
    const QPointer<QFileDialog> dialog = new SaveDialog(widget->window());
    dialog->setOption(QFileDialog::DontUseNativeDialog); // a desktop's own may add no extension, or too late
    dialog->setAcceptMode(QFileDialog::AcceptSave);
    dialog->setNameFilter(NameFilter(request.filter));
    dialog->setDefaultSuffix(ToQt(request.defaultExtension));

    std::optional<std::filesystem::path> file;
    if (dialog->exec() == QDialog::Accepted && dialog && IsWindow(owner))
        file = QFile::encodeName(dialog->selectedFiles().value(0)).toStdString();
    delete dialog.data();
    return file;
}

bool OpenAddress(std::u16string_view address) {
    const QUrl url = QUrl::fromUserInput(ToQt(address));
    if (!url.isValid())
        return false;
    return replacedOpener ? replacedOpener(url) : QDesktopServices::openUrl(url);
}

void Toolkit::ReplaceAddressOpener(std::function<bool(const QUrl&)> opener) {
    replacedOpener = std::move(opener);
}
