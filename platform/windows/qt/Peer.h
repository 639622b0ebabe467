// What stands behind the handle of a visible window.
#pragma once

#include "platform/threads/Window.h"
#include "platform/windows/Guard.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/qt/Conversions.h"
#include "platform/windows/qt/HandlerChain.h"

#include <QWidget>

#include <vector>

namespace Toolkit {

/// The platform's side of a widget: handle, styles, family and handlers. Each kind of control derives from
/// its widget class first and from this second, so it is one object, which the parent widget owns. It
/// outlives its handle for a while (see Graveyard.h): after sending a message, ask IsAlive before going on.
class Peer : private CWindowImpl {
public:
    /// Null for a dead handle.
    static Peer* Find(HWND window);
    /// The innermost living window that the widget is or is part of, within its own top-level widget.
    static Peer* Of(QWidget* widget);
    static void DestroyAll();

    /// Makes it a window; once, right after construction. A top-level window has no parent.
    HWND Open(Peer* parent, const WindowDescription& description);
    void Destroy();

    HWND Hwnd() const { return m_handle; }
    bool IsAlive() const { return m_life != Life::Dead; }
    bool IsBeingDestroyed() const { return m_life == Life::Dying; }
    QWidget& Widget() const { return m_widget; }
    WindowClass Class() const { return m_class; }
    int Id() const { return m_id; }

    Peer* Parent() const { return m_parent; }
    /// In tab order, the topmost first.
    const std::vector<Peer*>& Children() const { return m_children; }
    Peer& Root();
    /// Also true for itself.
    bool Contains(const Peer* other) const;
    void PlaceAfter(const Peer& sibling);

    DWORD Style() const { return m_style; }
    DWORD ExStyle() const { return m_exStyle; }
    bool HasStyle(DWORD bits) const { return (m_style & bits) != 0; }
    void SetStyle(DWORD style, DWORD exStyle);
    void SetStyleBits(DWORD bits, bool set) { SetStyle(set ? m_style | bits : m_style & ~bits, m_exStyle); }

    const LOGFONT& Font() const { return m_font; }
    void SetFont(const LOGFONT& font);
    DWORD HelpId() const { return m_helpId; }
    void SetHelpId(DWORD id) { m_helpId = id; }

    /// Where the program has put it, in the coordinates of the parent's Container.
    QRect Place() const { return m_widget.geometry().translated(0, -m_shift); }
    /// In the parent's client coordinates.
    void Move(const QRect& rect);
    void Resize(QSize size);
    /// Shows the widget that many pixels below its place, to line it up with a neighbour.
    void SetShift(int shift);
    int Shift() const { return m_shift; }

    HandlerChain& Handlers() { return m_handlers; }
    /// Through the handlers, and then to DefaultProc.
    LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
    /// Sends it; true when it came down to the window, whose widget is then to get the event behind it.
    bool Passes(UINT message, WPARAM wParam, LPARAM lParam);

    virtual QString Text() const { return m_text; }
    virtual void SetText(const QString& text);
    virtual QSize ClientSize() const { return m_widget.size(); }
    /// The widget that the children are put into.
    virtual QWidget& Container() { return m_widget; }
    /// Lies below all its siblings.
    virtual bool IsBackdrop() const { return false; }
    /// An input of one line, which the labels beside it are lined up with.
    virtual bool IsField() const { return false; }
    /// Shows again what was there before the user began to type. Selected, so that the next try replaces it.
    virtual void DropEntry() {}
    /// The press of Enter is not the dialog's.
    virtual bool WantsEnter() const { return false; }
    /// Its siblings have moved.
    virtual void LineUp() {}

protected:
    explicit Peer(QWidget& widget)
        : m_widget(widget) {}

    virtual LRESULT DefaultProc(UINT message, WPARAM wParam, LPARAM lParam);
    /// At creation and after each change of the styles.
    virtual void ApplyStyle() {}
    /// The size that it takes when it is given this one.
    virtual QSize FitSize(QSize wanted) const { return wanted; }
    /// The height that it starts with when it is created with this one.
    virtual int InitialHeight(int wanted) const { return wanted; }
    /// Places what is inside after a change of size, before any handler hears of it.
    virtual void Arrange() {}
    virtual void OnChildMoved() {}
    /// Drops what it holds for its owner, after WM_NCDESTROY.
    virtual void OnDestroyed() {}

    /// Arranges, and sends WM_SIZE if the client size is a new one.
    void ReportSize();
    /// WM_COMMAND to the parent.
    void Command(UINT code) { Command(code, m_id); }
    void Command(UINT code, int id);
    /// WM_NOTIFY to the parent; the header is the start of the structure that its code calls for.
    void Notify(NMHDR& header);
    NMHDR Header(int code) const { return {m_handle, m_id, code}; }

private:
    enum class Life { Alive, Dying, Dead };

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void SetPlace(const QRect& place);
    void LowerBackdrops();

    QWidget& m_widget;
    HWND m_handle = nullptr;
    Life m_life = Life::Dead;
    WindowClass m_class = WindowClass::Window;
    int m_id = 0;
    DWORD m_style = 0;
    DWORD m_exStyle = 0;
    DWORD m_helpId = 0;
    LOGFONT m_font;
    QString m_text;
    int m_shift = 0;
    QSize m_reportedSize;
    Peer* m_parent = nullptr;
    std::vector<Peer*> m_children;
    HandlerChain m_handlers;
    UINT m_awaited = WM_NULL; // the message that Passes is sending, until it has come down
};

/// Null for a dead handle and for a window of another kind.
template <class Kind>
Kind* Find(HWND window) {
    return dynamic_cast<Kind*>(Peer::Find(window));
}

/// What the function answers for the window of that kind; `otherwise` when there is none.
template <class Kind, class Function, class Result = std::invoke_result_t<Function, Kind&>>
Result Ask(HWND window, Function function, std::type_identity_t<Result> otherwise = {}) {
    Kind* const peer = Find<Kind>(window);
    return peer ? std::invoke(function, *peer) : otherwise;
}

} // namespace Toolkit
