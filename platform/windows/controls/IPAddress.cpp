#include "platform/windows/controls/IPAddress.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/WindowHandler.h"
#include "platform/windows/controls/Edit.h"
#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Embedding.h"
#include "platform/windows/qt/Kinds.h"

#include <QLineEdit>
#include <QPainter>
#include <QStyleOptionFrame>

#include <array>

namespace Toolkit {
namespace {

constexpr int FieldCount = 4;
constexpr uint LargestValue = 255;

/// One of the four edits: it takes digits only, and a dot moves on.
class Field final : public CWindowHandler {
public:
    uint Value() const { return std::min(ToQt(GetWindowText(Handle())).toUInt(), LargestValue); }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM, LRESULT&) override {
        if (message == WM_KILLFOCUS && CEdit(Handle()).GetModify()) {
            SetWindowText(Handle(), FromQt(QString::number(Value()))); // shows what will be sent
            CEdit(Handle()).SetModify(true);
        }
        if (message != WM_CHAR)
            return false;
        const TextSelection selection = CEdit(Handle()).GetSel();
        if (wParam == '.' && selection.start > 0) {
            const HWND next = GetDlgItem(GetParent(Handle()), GetDlgCtrlID(Handle()) + 1);
            SetFocus(next);
            CEdit(next).SelectAll();
        }
        return wParam != VK_BACK && (wParam < '0' || wParam > '9');
    }
};

class IPAddress final : public Canvas {
public:
    bool IsField() const override { return true; }

    QString Text() const override {
        QStringList parts;
        for (const Field& field : m_fields)
            parts << QString::number(field.Value());
        return parts.join('.');
    }

    DWORD Address() const {
        DWORD address = 0;
        for (const Field& field : m_fields)
            address = address << 8 | field.Value();
        return address;
    }

    void SetAddress(DWORD address) {
        for (int i = FieldCount; i-- > 0; address >>= 8)
            SetWindowText(m_fields[i].Handle(), FromQt(QString::number(address & LargestValue)));
    }

    bool IsModified() const {
        return std::ranges::any_of(m_fields,
                                   [](const Field& field) { return CEdit(field.Handle()).GetModify(); });
    }

private:
    static constexpr int Border = 2;
    static constexpr int DotWidth = 4;

    QRect FieldRect(int index) const {
        const int step = (width() - 2 * Border + DotWidth) / FieldCount;
        return {Border + index * step, Border, step - DotWidth, height() - 2 * Border};
    }

    void Arrange() override {
        constexpr int Digits = 3;
        for (int i = 0; i < FieldCount; ++i) {
            if (const HWND made = m_fields[i].Create(Hwnd(), {.windowClass = WindowClass::Edit,
                                                              .style = WS_VISIBLE | WS_TABSTOP | ES_CENTER,
                                                              .id = i})) {
                CEdit(made).LimitText(Digits);
                static_cast<QLineEdit*>(WidgetOf(made))->setFrame(false);
            }
            MoveWindow(m_fields[i].Handle(), FromQt(FieldRect(i)));
        }
    }

    void Paint(QPainter& painter) override {
        QStyleOptionFrame option;
        option.initFrom(this);
        option.lineWidth = 1;
        option.state |= QStyle::State_Sunken;
        style()->drawPrimitive(QStyle::PE_PanelLineEdit, &option, &painter, this);
        for (int i = 0; i + 1 < FieldCount; ++i)
            painter.drawText(QRect(FieldRect(i).right() + 1, 0, DotWidth, height()), Qt::AlignCenter, ".");
    }

    std::array<Field, FieldCount> m_fields;
};

} // namespace

Peer* NewIPAddress() { return new IPAddress; }

} // namespace Toolkit

using namespace Toolkit;

DWORD CIPAddressCtrl::GetAddress() const { return Ask<IPAddress>(Handle(), &IPAddress::Address); }

void CIPAddressCtrl::SetAddress(DWORD address) const {
    if (auto* const control = Find<IPAddress>(Handle()))
        control->SetAddress(address);
}

bool CIPAddressCtrl::GetModify() const { return Ask<IPAddress>(Handle(), &IPAddress::IsModified); }
