// "RichEdit20W", for plain text: the editing of an edit control, with colours and notifications of its own kind.
#include "platform/controls/Edit.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

// RGB() leaves the top byte zero, so 0xFFFFFFFF collides with no colour an owner can mix. It is
// kept as it is and turned into a real colour by Real() at each use, so a change of the system's
// colours needs no update here.
constexpr COLORREF SYSTEM_COLOR = COLORREF(-1);

class RichEdit final : public Edit
{
public:
    explicit RichEdit(HWND window) : Edit(window) { m_limit = 32767; }
    ~RichEdit() override { DeleteObject(m_ground); }
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    LRESULT Notify(int code) override;
    HBRUSH ChooseColors(HDC dc) override;
    COLORREF SetGround(COLORREF color);
    bool SetFormat(const CHARFORMAT& format);

    DWORD m_events = 0; // ENM_
    COLORREF m_textColor = SYSTEM_COLOR;
    COLORREF m_groundColor = SYSTEM_COLOR;
    HBRUSH m_ground = nullptr;
};

COLORREF Real(COLORREF color, int systemIndex)
{
    return color == SYSTEM_COLOR ? GetSysColor(systemIndex) : color;
}

LRESULT RichEdit::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETTEXT: {
        LRESULT answer = Edit::Handle(message, wParam, lParam);
        // The owner may have destroyed the window while the text was being set, hence the test.
        // Notify() still drops the message unless ENM_CHANGE was asked for.
        if (IsMultiLine() && IsAlive()) // others have told it
            Notify(EN_CHANGE);
        return answer;
    }
    case EM_EXGETSEL: *reinterpret_cast<CHARRANGE*>(lParam) = {SelectionStart(), SelectionEnd()}; return 0;
    case EM_EXSETSEL: {
        auto* range = reinterpret_cast<const CHARRANGE*>(lParam);
        // A cpMax of -1 goes on unchanged as the end. The answer is read back from the control
        // afterwards, because the selection may differ from the range that was asked for.
        Edit::Handle(EM_SETSEL, WPARAM(range->cpMin), range->cpMax);
        ShowCaretPlace();
        return SelectionEnd();
    }
    case EM_LIMITTEXT:
    case EM_EXLIMITTEXT: {
        constexpr UINT USUAL = 64000;
        // The older message carries its limit in wParam, the newer one in lParam. A limit of 0
        // stands for 64000 in both.
        WPARAM limit = message == EM_EXLIMITTEXT ? WPARAM(lParam) : wParam;
        return Edit::Handle(EM_SETLIMITTEXT, limit ? limit : USUAL, 0);
    }
    case EM_GETEVENTMASK: return m_events;
    case EM_SETEVENTMASK: return std::exchange(m_events, DWORD(lParam));
    case EM_SETBKGNDCOLOR: return SetGround(wParam ? SYSTEM_COLOR : COLORREF(lParam));
    case EM_SETCHARFORMAT: return SetFormat(*reinterpret_cast<const CHARFORMAT*>(lParam));
    case EM_GETCHARFORMAT: {
        auto* format = reinterpret_cast<CHARFORMAT*>(lParam);
        format->dwMask = CFM_COLOR;
        format->dwEffects = m_textColor == SYSTEM_COLOR ? CFE_AUTOCOLOR : 0;
        format->crTextColor = Real(m_textColor, COLOR_WINDOWTEXT);
        return CFM_COLOR;
    }
    // Success needs an empty control and the TM_PLAINTEXT bit; nothing is stored.
    case EM_SETTEXTMODE: return Length() || !(wParam & TM_PLAINTEXT) ? E_FAIL : 0; // there is no other mode
    }
    return Edit::Handle(message, wParam, lParam);
}

LRESULT RichEdit::Notify(int code)
{
    // Codes that no mask bit governs get 0, and (m_events & 0) == 0 holds, so they pass whatever
    // the mask is. With the initial mask of 0, EN_CHANGE, EN_UPDATE and the scroll codes are held
    // back.
    DWORD needed = code == EN_CHANGE                          ? ENM_CHANGE
                   : code == EN_UPDATE                        ? ENM_UPDATE
                   : code == EN_HSCROLL || code == EN_VSCROLL ? ENM_SCROLL
                                                              : 0;
    return (m_events & needed) == needed ? Edit::Notify(code) : 0;
}

// --- Colours. Owners set them at each painting, so the same colour again must not ask for another one.

COLORREF RichEdit::SetGround(COLORREF color)
{
    // The caller gets the earlier colour as a real one, even if it was the system's. The
    // comparison uses the stored values, so going from the system's colour to the same colour
    // given explicitly still redraws.
    COLORREF before = std::exchange(m_groundColor, color);
    if (before != color)
        Redraw();
    return Real(before, COLOR_WINDOW);
}

bool RichEdit::SetFormat(const CHARFORMAT& format)
{
    if (!(format.dwMask & CFM_COLOR))
        return false; // plain text has the window's font
    COLORREF color = format.dwEffects & CFE_AUTOCOLOR ? SYSTEM_COLOR : format.crTextColor;
    if (std::exchange(m_textColor, color) != color)
        Redraw();
    return true;
}

HBRUSH RichEdit::ChooseColors(HDC dc)
{
    // Whoever chooses a colour chooses one for disabled text, too.
    SetTextColor(dc, Real(m_textColor, IsEnabled() ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT));
    // The control keeps ownership of the brush it returns: the handle is good until the next call
    // or the destructor, and callers must not delete it.
    DeleteObject(m_ground);
    return m_ground = CreateSolidBrush(Real(m_groundColor, COLOR_WINDOW));
}

const SystemClass g_richEdit(RICHEDIT_CLASSW, ControlProcedure<RichEdit>, CS_DBLCLKS, sizeof(void*), -1, 32513);
const ModuleFunctions g_library(u"riched20.dll", {}); // the class is there without it, but callers load it first

}

}
