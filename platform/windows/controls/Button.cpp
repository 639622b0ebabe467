/*
 * Puts Qt's push buttons, check boxes and radio buttons, and a self-painted group box, behind
 * window handles. A user's click arrives through Qt's signal after Qt has changed the check mark,
 * whereas Click changes it itself; both then meet in OnClicked, which settles the radio group
 * before it sends BN_CLICKED. Arrow keys end in Click on another radio button. CButton finds the
 * button by its handle and does nothing for other kinds, group boxes included.
 */
#include "platform/windows/controls/Button.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Pictures.h"

#include <QCheckBox>
#include <QKeyEvent>
#include <QPainter>
#include <QPushButton>
#include <QRadioButton>

#include <algorithm>

namespace Toolkit {
namespace {

/// What push buttons, check boxes and radio buttons have in common.
class Button : public Peer {
public:
    // The cast holds because ButtonOf passes itself as the widget, and its toolkit base is a
    // QAbstractButton.
    QAbstractButton& Face() const { return static_cast<QAbstractButton&>(Widget()); }

    QString Text() const override { return Face().text(); }
    void SetText(const QString& text) override { Face().setText(text); }
    bool IsField() const override { return Face().isCheckable(); }

    /// Not the toolkit's click, so that what the handler throws reaches the caller.
    void Click() {
        if (!Face().isEnabled())
            return;
        // Qt ignores this for push buttons, which are not checkable. A radio button that was
        // already on goes off for a moment, and OnClicked turns it on again.
        Face().setChecked(!Face().isChecked());
        OnClicked();
    }

protected:
    using Peer::Peer;

    void OnClicked() {
        // The whole group is set before the notification, so a handler reads the final state.
        // Command stays last, as its handler may destroy this button.
        if (IsRadio(this)) {
            for (Button* const member : Group())
                member->Face().setChecked(member == this);
        }
        Command(BN_CLICKED);
    }

    /// Arrow keys choose among radio buttons, and move nothing else.
    void OnArrow(int step) {
        std::vector<Button*> group = IsRadio(this) ? Group() : std::vector<Button*>();
        std::erase_if(
            group, [](Button* member) { return !member->Face().isEnabled() || member->Face().isHidden(); });
        if (group.size() < 2)
            return;
        const auto own = std::ranges::find(group, this) - group.begin();
        // Adding the size keeps the remainder from going negative: in a group of three, index 0
        // with step -1 gives (0 - 1 + 3) % 3 = 2, the last button.
        Button* const next = group[(own + step + std::ssize(group)) % std::ssize(group)];
        SetFocus(next->Hwnd());
        next->Click();
    }

private:
    static bool IsRadio(const Peer* peer) {
        // The class is tested first because the low style bits mean something else for each kind.
        // Group relies on this for its cast.
        return peer->Class() == WindowClass::Button && (peer->Style() & BS_TYPEMASK) == BS_AUTORADIOBUTTON;
    }

    std::vector<Button*> Group() {
        std::vector<Button*> group;
        if (!Parent())
            return group;
        for (Peer* const sibling : Parent()->Children()) {
            // A sibling of any kind with WS_GROUP starts a new group. With radio buttons A and C
            // so marked in the order A, B, C, D, the walk for B stops at C with A and B; for D it
            // drops those two at C and ends with C and D.
            if (sibling->HasStyle(WS_GROUP)) {
                if (std::ranges::count(group, this) > 0)
                    break;
                group.clear();
            }
            if (IsRadio(sibling))
                group.push_back(static_cast<Button*>(sibling));
        }
        return group;
    }

    void ApplyStyle() override {
        Face().setLayoutDirection(HasStyle(BS_LEFTTEXT) ? Qt::RightToLeft : Qt::LeftToRight);
    }
};

// The toolkit base stands first so that it is constructed before Button receives a reference to
// it.
template <class ToolkitButton>
class ButtonOf final : public ToolkitButton, public Button {
public:
    ButtonOf()
        : Button(static_cast<QWidget&>(*this)) {
        this->setAutoExclusive(false); // the toolkit would take all siblings for one group
        // Qt emits clicked for the user's clicks but not for setChecked, so Click does not notify
        // twice. Guarded keeps a handler's exception from passing through Qt's event code.
        QObject::connect(this, &QAbstractButton::clicked, this, [this] { Guarded([this] { OnClicked(); }); });
    }

private:
    void keyPressEvent(QKeyEvent* event) override {
        const int key = event->key();
        // Arrow keys are kept from the toolkit even when OnArrow finds nothing to do, as Qt would
        // move the focus to a neighbouring button.
        if (key == Qt::Key_Up || key == Qt::Key_Left)
            Guarded([this] { OnArrow(-1); });
        else if (key == Qt::Key_Down || key == Qt::Key_Right)
            Guarded([this] { OnArrow(1); });
        else
            ToolkitButton::keyPressEvent(event);
    }
};

/// A thin frame with its title on the line. The toolkit's own would crowd the first row of a template.
class GroupBox final : public Canvas {
public:
    GroupBox() { setAttribute(Qt::WA_TransparentForMouseEvents); }

    bool IsBackdrop() const override { return true; }

private:
    void Paint(QPainter& painter) override {
        constexpr int TitleIndent = 6;
        constexpr int TitleHeight = 13;
        constexpr int CornerRadius = 3;
        QFont bold = font();
        bold.setBold(true);
        painter.setFont(bold);
        const QString title = Text().trimmed();
        const int titleWidth = painter.fontMetrics().size(Qt::TextShowMnemonic, title).width();
        // The width leaves out the "&" marks. A title 40 pixels wide gets 46, which is 3 free
        // pixels on each side of the centred text; an empty title gets an empty rectangle, and the
        // frame stays closed.
        const QRect titleRect(TitleIndent, 0, title.isEmpty() ? 0 : titleWidth + TitleIndent, TitleHeight);

        painter.setRenderHint(QPainter::Antialiasing);
        // The title's place is cut out so that the frame line does not run through the text.
        painter.setClipRegion(QRegion(rect()) - titleRect);
        painter.setPen(ToQColor(COLOR_BTNSHADOW));
        // The top line runs at 6.5, half the title's height. The half pixels put the line on pixel
        // centres, which keeps it sharp under antialiasing.
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, TitleHeight / 2.0, -0.5, -0.5), CornerRadius,
                                CornerRadius);
        painter.setClipping(false);
        painter.setPen(isEnabled() ? ToQColor(COLOR_ACTIVECAPTION) : palette().color(QPalette::WindowText));
        painter.drawText(titleRect, int{Qt::AlignCenter} | Qt::TextShowMnemonic, title);
    }
};

} // namespace

Peer* NewButton(DWORD style) {
    switch (style & BS_TYPEMASK) {
    case BS_GROUPBOX:
        return new GroupBox;
    case BS_AUTOCHECKBOX:
        return new ButtonOf<QCheckBox>;
    case BS_AUTORADIOBUTTON:
        return new ButtonOf<QRadioButton>;
    default:
        auto* const button = new ButtonOf<QPushButton>;
        // Inside a QDialog, Qt lets Enter press an auto-default button, while here Enter is meant
        // to do nothing in dialogs.
        button->setAutoDefault(false);
        return button;
    }
}

} // namespace Toolkit

using namespace Toolkit;

void CButton::Click() const {
    if (auto* const button = Find<Button>(Handle()))
        button->Click();
}

bool CButton::GetCheck() const {
    return Ask<Button>(Handle(), [](Button& button) { return button.Face().isChecked(); });
}

void CButton::SetCheck(bool checked) const {
    // No BN_CLICKED is sent, and the other radio buttons of the group keep their state, so the
    // caller must clear them.
    if (const auto* const button = Find<Button>(Handle()))
        button->Face().setChecked(checked);
}

void CButton::SetBitmap(const HBITMAP& bitmap) const {
    constexpr QSize Frame(4, 4);
    if (const auto* const button = Find<Button>(Handle())) {
        const QSize room = button->Face().size() - Frame;
        const QSize size = ToQt(bitmap.Size());
        button->Face().setIcon(ToIcon(bitmap));
        // The picture is shrunk to fit but never enlarged: on a 24 by 24 button the room is 20 by
        // 20, and a 40 by 20 bitmap is shown as 20 by 10. The size is worked out only here, so the
        // button should have its final size before.
        button->Face().setIconSize(size.scaled(room.boundedTo(size), Qt::KeepAspectRatio));
    }
}
