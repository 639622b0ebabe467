#include "platform/windows/controls/DateTimePicker.h"

#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Peer.h"

#include <QCalendarWidget>
#include <QDateEdit>
#include <QWheelEvent>

#include <algorithm>
#include <utility>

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
    void keyPressEvent(QKeyEvent* event) override {
        if (event->key() == Qt::Key_Shift) // some keyboards have the separator there
            return QDateEdit::keyPressEvent(event);
        const int part = currentSectionIndex();
        const QChar character = event->text().isEmpty() ? QChar() : event->text().front();
        if (m_typed.isEmpty())
            m_typedFromStart = part == 0;
        if (event->key() == Qt::Key_Backspace)
            m_typed.chop(1);
        else if (character.isPrint())
            m_typed += character;
        else
            m_typed.clear();

        // The toolkit goes on to the next part by itself once one is complete, and again at the separator.
        if (!std::exchange(m_wentOn, false) || !character.isPunct())
            QDateEdit::keyPressEvent(event);
        m_wentOn = character.isDigit() && currentSectionIndex() != part;
        TakeTypedDate();
    }

    /// Part by part the toolkit would turn 31 into 30 while the month before has no more days.
    void TakeTypedDate() {
        const QString format = displayFormat().replace("MM", "M").replace("dd", "d");
        const QChar separator = *std::ranges::find_if(format, [](QChar sign) { return sign.isPunct(); });
        const auto separators = m_typed.count(separator);
        QString text = m_typed;
        if (separators == 1 && m_typedFromStart)
            text += separator + date().toString(format).section(separator, 2);
        if (const QDate typed = QDate::fromString(text, format); typed.isValid())
            setDate(typed);
    }

    void Report(int code) {
        NMHDR header = Header(code);
        Guarded([&] { Notify(header); });
    }

    void focusOutEvent(QFocusEvent* event) override {
        if (event->reason() != Qt::ActiveWindowFocusReason) // else the user comes back and types on
            m_typed.clear();
        QDateEdit::focusOutEvent(event);
    }

    void mousePressEvent(QMouseEvent* event) override {
        m_typed.clear();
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

    QString m_typed; // since the field was last entered or clicked
    bool m_typedFromStart = false;
    bool m_wentOn = false; // to the next part, at the latest digit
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
