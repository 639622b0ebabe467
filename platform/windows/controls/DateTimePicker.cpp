#include "platform/windows/controls/DateTimePicker.h"

#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Peer.h"

#include <QCalendarWidget>
#include <QDateEdit>
#include <QWheelEvent>

namespace Toolkit {
namespace {

/// In digits and with the whole year; the toolkit's short format has two digits of it in some countries.
QString ShortDateFormat() {
    QString format = QLocale::system().dateFormat(QLocale::ShortFormat);
    if (format.contains("MMM"))
        return "MM/dd/yyyy";
    return format.contains("yyyy") ? format : format.replace("yy", "yyyy");
}

class DateTimePicker final : public QDateEdit, public Peer {
public:
    DateTimePicker()
        : QDateEdit(QDate::currentDate())
        , Peer(static_cast<QWidget&>(*this)) {
        setCalendarPopup(true);
        setDisplayFormat(ShortDateFormat());
        connect(this, &QDateEdit::dateChanged, this, [this] { Report(DTN_DATETIMECHANGE); });
    }

    QString Text() const override { return text(); }
    bool IsField() const override { return true; }
    /// So that what was typed has become the date when the key comes up.
    bool WantsEnter() const override { return true; }

    bool SetDate(QDate day) {
        if (!day.isValid() || day < minimumDate() || day > maximumDate())
            return false;
        const QSignalBlocker silent(this);
        if (day != date()) // the same again would wipe out a half-typed section
            setDate(day);
        return true;
    }

private:
    void Report(int code) {
        NMHDR header = Header(code);
        Guarded([&] { Notify(header); });
    }

    void mousePressEvent(QMouseEvent* event) override {
        // Only now, because the calendar is costly to make and seldom opened.
        calendarWidget()->window()->installEventFilter(this);
        QDateEdit::mousePressEvent(event);
    }

    bool eventFilter(QObject* watched, QEvent* event) override {
        if (event->type() == QEvent::Hide && watched->isWidgetType() &&
            static_cast<QWidget*>(watched)->isWindow())
            Report(DTN_CLOSEUP);
        return QDateEdit::eventFilter(watched, event);
    }

    void wheelEvent(QWheelEvent* event) override {
        if (hasFocus())
            QDateEdit::wheelEvent(event);
        else
            event->ignore();
    }
};

} // namespace

Peer* NewDateTimePicker() { return new DateTimePicker; }

} // namespace Toolkit

using namespace Toolkit;

SYSTEMTIME CDateTimePickerCtrl::GetSystemTime() const {
    return Ask<DateTimePicker>(Handle(), [](DateTimePicker& picker) {
        const QDate date = picker.date();
        return SYSTEMTIME{.wYear = static_cast<WORD>(date.year()),
                          .wMonth = static_cast<WORD>(date.month()),
                          .wDayOfWeek = static_cast<WORD>(date.dayOfWeek() % 7),
                          .wDay = static_cast<WORD>(date.day())};
    });
}

bool CDateTimePickerCtrl::SetSystemTime(const SYSTEMTIME& date) const {
    return Ask<DateTimePicker>(Handle(), [&](DateTimePicker& picker) {
        return picker.SetDate({date.wYear, date.wMonth, date.wDay});
    });
}
