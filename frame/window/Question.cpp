#include "frame/window/Question.h"

#include <QAbstractButton>
#include <QMessageBox>
#include <QPainter>

#include <algorithm>

namespace {

using Box = QMessageBox;

struct Symbol {
    char sign;
    QRgb color;
};

// Each in the order of its enumeration.
constexpr Symbol Symbols[] = {{'!', 0xC77700}, {'i', 0x1F5FA8}, {'?', 0x1F5FA8}, {'!', 0xC62828}};
constexpr Box::StandardButtons ButtonSets[] = {Box::Abort | Box::Retry | Box::Ignore,
                                               Box::Ok,
                                               Box::Ok | Box::Cancel,
                                               Box::Retry | Box::Cancel,
                                               Box::Yes | Box::No,
                                               Box::Yes | Box::No | Box::Cancel};
constexpr Box::StandardButton SingleButtons[] = {Box::Abort,  Box::Retry, Box::Ignore, Box::Ok,
                                                 Box::Cancel, Box::Yes,   Box::No};
constexpr UserAnswer Answers[] = {UserAnswer::Abort,  UserAnswer::Retry, UserAnswer::Ignore, UserAnswer::Ok,
                                  UserAnswer::Cancel, UserAnswer::Yes,   UserAnswer::No};

/// Flat, like the icons of the controls.
QPixmap Paint(const Symbol& symbol, const QWidget& on) {
    constexpr QRect place(0, 0, 32, 32);
    QPixmap picture(place.size() * on.devicePixelRatio());
    picture.setDevicePixelRatio(on.devicePixelRatio());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(symbol.color));
    painter.drawEllipse(place);

    QFont font = on.font();
    font.setPixelSize(20);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(Qt::white);
    painter.drawText(place, Qt::AlignCenter, QChar(symbol.sign));
    return picture;
}

} // namespace

UserAnswer AskUser(QWidget& parent, const Host::UserMessage& message) {
    Box box(Box::NoIcon, QString::fromStdU16String(message.title), QString::fromStdU16String(message.text),
            ButtonSets[static_cast<size_t>(message.buttons)], &parent);
    box.setIconPixmap(Paint(Symbols[static_cast<size_t>(message.type)], parent));
    for (QAbstractButton* const button : box.buttons())
        button->setIcon({});
    box.setTextFormat(Qt::PlainText); // the text may quote the device
    box.setDefaultButton(SingleButtons[static_cast<size_t>(message.defaultButton)]);
    const auto* const clicked = std::ranges::find(SingleButtons, box.exec());
    return clicked == std::end(SingleButtons) ? UserAnswer::None : Answers[clicked - SingleButtons];
}
