/*
 * Shows a calculator as a bar of buttons, either as a child control or in a popup menu. Rebuild
 * makes the buttons, LayoutButtons places them, and clicks and typed keys both end in
 * OnButtonClicked, which passes command and digit to PressKey. Display, layout, hit test and key
 * search share one order: button 0 is the display, 1 is backspace, and the grid, extended and user
 * keys follow. What concerns the outside world goes through an owner object; the one for an edit
 * box holds only its window handle and looks the edit up at each call.
 */
#include "controls/ZynCalculator.h"

#include <algorithm>

#include "controls/ZynEdit.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CCalculatorButton, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CCalculatorDisplay, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynCalculator, CZynPopupMenuBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynCalculator, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_CANCELMODE()
ON_WM_GETDLGCODE()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynCalculator::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynCalculator::OnRoundedCornersAllowed)
END_MESSAGE_MAP()

namespace
{

// Grid is written in rows of this length, and the row count and the layout divide by it, so they
// must change together.
constexpr int Columns = 5;
constexpr int MinKeySize = 25;
constexpr int TextMargin = 3;

// Tells whether a key code is a virtual key, as in WM_KEYDOWN, or a character, as in WM_CHAR. The
// numbers overlap: VK_DELETE and the character '.' are both 46, yet one clears the entry and the
// other sets the point.
constexpr UINT Virtual1 = CCalculatorButton::FirstIsVirtual, Virtual12 = Virtual1 | CCalculatorButton::SecondIsVirtual;

// One command with its texts and up to two key codes, where 0 means none. Rebuild copies an entry
// into the button, and the name also serves to look up extended commands.
struct KeyDefinition {
    UINT command;
    LPCTSTR name;
    LPCTSTR face; // null: the name
    UINT key1;
    UINT key2;
    UINT kinds;
    BOOL ctrl;
};

// Searched by command, so the order does not matter. Entries may share a letter if Ctrl or the
// kind of code differs: Ctrl+R recalls the memory as a virtual key, while a typed r arrives as a
// character and means 1/x.
constexpr KeyDefinition Keys[] = {
    {CZynCalculator::ClearEntry, u"CE", nullptr, VK_DELETE, 0, Virtual1, FALSE},
    {CZynCalculator::Clear, u"C", nullptr, VK_ESCAPE, 0, Virtual1, FALSE},
    {CZynCalculator::MemoryClear, u"MC", nullptr, 'L', 'l', Virtual12, TRUE},
    {CZynCalculator::MemoryRecall, u"MR", nullptr, 'R', 'r', Virtual12, TRUE},
    {CZynCalculator::MemoryAdd, u"M+", nullptr, 'P', 'p', Virtual12, TRUE},
    {CZynCalculator::Add, u"+", nullptr, '+', 0, 0, FALSE},
    {CZynCalculator::Subtract, u"-", u"\u2212", '-', 0, 0, FALSE},
    {CZynCalculator::Multiply, u"*", u"\u00D7", '*', 0, 0, FALSE},
    {CZynCalculator::Divide, u"/", u"\u00F7", '/', 0, 0, FALSE},
    {CZynCalculator::ChangeSign, u"+/-", u"\u00B1", VK_F9, 0, Virtual1, FALSE},
    {CZynCalculator::Point, u".", nullptr, '.', ',', 0, FALSE},
    {CZynCalculator::SquareRoot, u"Sqrt", u"\u221A", '@', 0, 0, FALSE},
    {CZynCalculator::Percent, u"%", nullptr, '%', 0, 0, FALSE},
    {CZynCalculator::Equals, u"=", nullptr, VK_RETURN, '=', Virtual1, FALSE},
    {CZynCalculator::Reciprocal, u"1/x", nullptr, 'R', 'r', 0, FALSE},
    {CZynCalculator::Backspace, u"<-", u"\u2190", VK_BACK, 0, Virtual1, FALSE},
    {CZynCalculator::Sine, u"Sin", nullptr, 's', 'S', 0, FALSE},
    {CZynCalculator::Cosine, u"Cos", nullptr, 'o', 'O', 0, FALSE},
    {CZynCalculator::Tangent, u"Tan", nullptr, 't', 'T', 0, FALSE},
    {CZynCalculator::Square, u"X^2", u"x\u00B2", 'q', 'Q', 0, FALSE},
    {CZynCalculator::Cube, u"X^3", u"x\u00B3", '#', 0, 0, FALSE},
    {CZynCalculator::Exponential, u"Exp", nullptr, 'x', 'X', 0, FALSE},
    {CZynCalculator::PowerOfTen, u"10^x", u"10\u02E3", VK_NUMPAD7, 'G', Virtual12, TRUE},
    {CZynCalculator::NaturalLogarithm, u"Ln", nullptr, 'n', 'N', 0, FALSE},
    {CZynCalculator::Logarithm, u"Log", nullptr, 'l', 'L', 0, FALSE},
    {CZynCalculator::Pi, u"Pi", u"\u03C0", 'p', 'P', 0, FALSE},
};

// The implicit constructors let Grid mix numbers and commands: 7 becomes digit 7 with the command
// Digit, while Divide keeps digit at -1, which marks a key without a digit.
struct GridKey {
    constexpr GridKey(int digitKey) : digit(digitKey) {}
    constexpr GridKey(CZynCalculator::Command key) : command(key) {}
    int digit = -1;
    UINT command = CZynCalculator::Digit;
};

// clang-format off
constexpr GridKey Grid[] = {
    CZynCalculator::MemoryClear, CZynCalculator::MemoryRecall, CZynCalculator::MemoryAdd, CZynCalculator::Clear,
        CZynCalculator::ClearEntry,
    7, 8, 9, CZynCalculator::Divide, CZynCalculator::Multiply,
    4, 5, 6, CZynCalculator::ChangeSign, CZynCalculator::Subtract,
    1, 2, 3, CZynCalculator::SquareRoot, CZynCalculator::Add,
    0, CZynCalculator::Point, CZynCalculator::Percent, CZynCalculator::Reciprocal, CZynCalculator::Equals,
};
// clang-format on

class EditOwner : public CZynCalculatorOwner
{
public:
    // Reads the handle at once, so the edit must already have its window; without one the other
    // methods do nothing.
    explicit EditOwner(CZynEdit& edit) : m_hwnd(edit.m_hWnd) {}

    // Writes the result into the edit as if the user had typed it. An equal text changes nothing,
    // so the edit is not marked as modified for it.
    void TakeResult(const CString& result) override
    {
        const HWND window = m_hwnd; // this object may go with it
        CZynEdit* edit = Find(window);
        CString old;
        if (!edit)
            return;
        edit->GetWindowText(old);
        if (old == result)
            return;
        edit->SetWindowText(result);
        // Setting the text notifies the parent, whose handler may destroy the edit, so it is
        // looked up again.
        if ((edit = Find(window))) {
            edit->SetSel(result.GetLength(), result.GetLength()); // what is typed next belongs behind it
            // SetWindowText clears the modified mark of an edit control, so it is set afterwards.
            edit->SetModify();
            edit->OnAfterUpdate();
        }
    }
    void OnUserCommand(CZynCalculator* calculator, UINT command) override
    {
        if (CZynEdit* edit = Find(m_hwnd))
            edit->OnCalculatorUserCommand(calculator, command);
    }
    void OnClosed() override
    {
        if (CZynEdit* edit = Find(m_hwnd))
            edit->OnCalculatorClosed();
    }

private:
    // Null if the window is gone or its handle now belongs to something other than a CZynEdit.
    static CZynEdit* Find(HWND window)
    {
        return ::IsWindow(window) ? DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(window)) : nullptr;
    }

    HWND m_hwnd; // the edit may go first
};

}

// --- Keys and display

void CCalculatorButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    // The cast is unchecked: the source has to be a CCalculatorButton.
    const auto& key = static_cast<const CCalculatorButton&>(other);
    m_nDigit = key.m_nDigit;
    m_nCommand = key.m_nCommand;
    m_nKey1 = key.m_nKey1;
    m_nKey2 = key.m_nKey2;
    m_nKeyKinds = key.m_nKeyKinds;
    m_bCtrl = key.m_bCtrl;
    m_bUserCommand = key.m_bUserCommand;
    m_strFace = key.m_strFace;
    // Not owned; the copy points to the same calculator as the source.
    m_pCalculator = key.m_pCalculator;
}

// The code must agree in number and in kind. Ctrl is only demanded, not forbidden: a key without
// m_bCtrl also matches while Ctrl is down.
BOOL CCalculatorButton::Matches(UINT key, BOOL virtualKey, BOOL ctrl) const
{
    // An unused key code is 0, so a key of 0 would match every button that lacks a second one.
    if (!key || (m_bCtrl && !ctrl))
        return FALSE;
    // Both sides are negated to compare them as truth values, since the flag bit and the BOOL need
    // not be the same number.
    auto matches = [&](UINT own, UINT kind) { return own == key && !(m_nKeyKinds & kind) == !virtualKey; };
    return matches(m_nKey1, FirstIsVirtual) || matches(m_nKey2, SecondIsVirtual);
}

void CCalculatorButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL customize, BOOL highlight, BOOL,
                               BOOL)
{
    // Customizing outranks being pressed or checked, which in turn outranks being under the
    // pointer.
    const int state = customize ? Normal : IsPressed() || IsChecked() ? Marked : highlight ? Hot : Normal;
    // On FALSE from OnDrawButton no text is drawn on top.
    if (!m_pCalculator || !m_pCalculator->OnDrawButton(dc, rect, this, state, m_nCommand))
        return;
    const COLORREF oldColor = dc->SetTextColor(Theme().GetCalculatorButtonTextColor(m_bUserCommand, int(m_nCommand)));
    CRect textRect = rect;
    textRect.left += TextMargin; // past the face's border
    KeepTextReadable(dc, textRect);
    textRect.left -= TextMargin;
    // The text moves with the pressed face.
    if (state == Marked)
        textRect.OffsetRect(1, 1);
    // Only labels of user commands use & for an underlined letter; elsewhere it would be drawn as
    // it is.
    const UINT format = DT_CENTER | DT_VCENTER | DT_SINGLELINE | (m_bUserCommand ? 0u : UINT(DT_NOPREFIX));
    dc->DrawText(m_strFace.IsEmpty() ? m_strText : m_strFace, textRect, format);
    dc->SetTextColor(oldColor);
}

BOOL CCalculatorButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (!IsPressed())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    return TRUE;
}

void CCalculatorDisplay::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto& display = static_cast<const CCalculatorDisplay&>(other);
    m_bMemory = display.m_bMemory;
    m_pCalculator = display.m_pCalculator;
}

void CCalculatorDisplay::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL, BOOL, BOOL)
{
    if (!m_pCalculator || !m_pCalculator->OnDrawDisplay(dc, rect, m_strText, m_bMemory))
        return;
    const COLORREF clr = Theme().GetCalculatorDisplayTextColor();
    const COLORREF oldColor = dc->SetTextColor(clr == NoColor ? SystemInfo().m_clrWindowText : clr);
    CRect textRect = rect;
    textRect.DeflateRect(CZynCommonTools::ScaleByDpi(4, m_pCalculator), CZynCommonTools::ScaleByDpi(2, m_pCalculator));
    KeepTextReadable(dc, textRect);
    if (m_bMemory) {
        dc->DrawText(u"M", textRect, DT_LEFT | DT_VCENTER | DT_SINGLELINE);
        // The number may use only what the memory mark leaves free, so the two don't overlap.
        textRect.left += dc->GetTextExtent(u"M").cx;
    }
    dc->DrawText(m_strText, textRect, DT_RIGHT | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
    dc->SetTextColor(oldColor);
}

BOOL CCalculatorDisplay::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    // The base class fills in the common part first, and the values below then replace its idea of
    // a button with that of a text field.
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    data.m_strName = u"CalcEditbox";
    data.m_strValue = m_strText;
    data.m_strDefaultAction = u"Edit";
    data.m_nRole = ROLE_SYSTEM_TEXT;
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
    return TRUE;
}

// --- The calculator

CZynCalculator::CZynCalculator(double value, UINT commandId) : m_nCommandId(commandId)
{
    m_bLocked = TRUE; // nobody rearranges its keys
    m_bNoImageColumn = TRUE;
    if (value)
        SetValue(value);
}

// Without an edit there is no owner.
CZynCalculator::CZynCalculator(double value, UINT commandId, CZynEdit* edit) : CZynCalculator(value, commandId)
{
    if (edit)
        m_pOwner = std::make_unique<EditOwner>(*edit);
}

CZynCalculator::CZynCalculator(double value, UINT commandId, std::unique_ptr<CZynCalculatorOwner> owner)
    : CZynCalculator(value, commandId)
{
    m_pOwner = std::move(owner);
}

CZynCalculator::~CZynCalculator() = default;

// For use as a child control, not in a popup. The id given here replaces the command id from the
// constructor.
BOOL CZynCalculator::Create(CWnd* parent, const RECT& rect, UINT id)
{
    if (!CZynPopupMenuBar::Create(parent, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP, id))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~(CBRS_GRIPPER | CBRS_BORDER_ANY));
    SetOwner(parent);
    m_nCommandId = id;
    SetWindowPos(&wndTop, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, SWP_NOACTIVATE);
    return TRUE;
}

int CZynCalculator::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynPopupMenuBar::OnCreate(createStruct) == -1)
        return -1;
    {
        const CZynValueScope program(SystemInfo().m_bRTL, SystemInfo().m_bRTL); // which stays as it is
        ModifyStyleEx(WS_EX_LAYOUTRTL, 0);                                      // digits lie as on every keyboard
    }
    // Commands set before the window existed were only stored; this makes their keys.
    Rebuild();
    return 0;
}

void CZynCalculator::OnDestroy()
{
    KillTimer(TimerPressed);
    // Taken out of the object before the base class runs, so that OnClosed can still be called at
    // the very end without touching a member.
    std::unique_ptr<CZynCalculatorOwner> owner = std::move(m_pOwner);
    CZynPopupMenuBar::OnDestroy();
    if (owner)
        owner->OnClosed();
}

// Throws all buttons away and makes them anew from the fixed grid and the two lists. It places
// nothing: LayoutButtons has to follow, from OnSize or OnKeysChanged.
void CZynCalculator::Rebuild()
{
    if (!m_hWnd)
        return;
    RemoveAllButtons();
    // The old indices would point to other buttons now; -1 stands for none.
    m_nPressedKey = m_nHighlighted = m_nHot = -1;

    auto* display = new CCalculatorDisplay;
    display->m_pCalculator = this;
    InsertButtonObject(display);

    // A digit of 0 or more makes a digit key, an id from FirstUserCommand on a user key with the
    // text passed in, and anything else is looked up in Keys.
    auto add = [this](UINT command, int digit, const CString& text) {
        auto* keyButton = new CCalculatorButton;
        keyButton->m_pCalculator = this;
        keyButton->m_nDigit = digit;
        keyButton->m_nCommand = command;
        keyButton->m_bUserCommand = command >= FirstUserCommand;
        keyButton->m_strText = text;
        if (digit >= 0) {
            keyButton->m_strText = CString(TCHAR(u'0' + digit), 1);
            // For digit 7 this is 55, the character '7'.
            keyButton->m_nKey1 = UINT('0' + digit);
        } else if (keyButton->m_bUserCommand) {
            // For "&Tax", Find gives 0, so the letter is at 1 and the key becomes t. Without an &
            // Find gives -1 and the sum is 0; an & at the very end gives the length. Neither label
            // gets a key.
            const int mnemonic = text.Find(u'&') + 1;
            if (mnemonic > 0 && mnemonic < text.GetLength())
                keyButton->m_nKey1 = UINT(CString(text[mnemonic], 1).MakeLower()[0]);
        } else if (auto* p = std::ranges::find(Keys, command, &KeyDefinition::command); p != std::end(Keys)) {
            keyButton->m_strText = p->name;
            keyButton->m_strFace = p->face ? p->face : u"";
            // The face follows the decimal separator in use, while the keyboard takes both '.' and
            // ','.
            if (command == Point)
                keyButton->m_strFace = CString(CZynCommonTools::GetDecimalSeparator(), 1);
            keyButton->m_nKey1 = p->key1;
            keyButton->m_nKey2 = p->key2;
            keyButton->m_nKeyKinds = p->kinds;
            keyButton->m_bCtrl = p->ctrl;
        }
        InsertButtonObject(keyButton);
    };
    // Must come right after the display, because LayoutButtons places button 1 beside it.
    add(Backspace, -1, CString());
    for (const GridKey& key : Grid)
        add(key.command, key.digit, CString());
    for (POSITION pos = m_lstExtendedCommands.GetHeadPosition(); pos;)
        if (const UINT command = m_lstExtendedCommands.GetNext(pos); command >= Sine && command <= Pi)
            add(command, -1, CString());
    // User ids follow the order of the labels, so moving a label in the list gives it another id.
    UINT userCommand = FirstUserCommand;
    for (POSITION pos = m_lstUserCommands.GetHeadPosition(); pos;)
        add(userCommand++, -1, m_lstUserCommands.GetNext(pos));

    // Rows of the grid, rounded up, without display and backspace. The 25 fixed keys give (27 - 2
    // + 4) / 5 = 5 rows; three extended ones more give 32 / 5 = 6.
    m_nRows = (GetCount() - 2 + Columns - 1) / Columns;
    RedrawDisplay();
}

// Finds extended commands only, in upper or lower case: "sin" gives Sine, but "CE" gives 0, which
// means not found.
UINT CZynCalculator::GetExtCommandByName(const CString& name)
{
    for (const KeyDefinition& key : Keys)
        if (key.command >= Sine && name.CompareNoCase(key.name) == 0)
            return key.command;
    return 0;
}

CString CZynCalculator::GetExtCommandName(UINT command)
{
    for (const KeyDefinition& key : Keys)
        if (key.command >= Sine && key.command == command)
            return key.name;
    return CString();
}

// Without a window the lists are merely kept until OnCreate builds the keys.
void CZynCalculator::OnKeysChanged()
{
    if (!m_hWnd)
        return;
    Rebuild();
    LayoutButtons();
    Invalidate();
}

void CZynCalculator::SetUserCommands(const CStringList& labels)
{
    m_lstUserCommands.RemoveAll();
    for (POSITION pos = labels.GetHeadPosition(); pos;)
        m_lstUserCommands.AddTail(labels.GetNext(pos));
    OnKeysChanged();
}

void CZynCalculator::SetExtendedCommands(const CList<UINT, UINT>& commands)
{
    m_lstExtendedCommands.RemoveAll();
    for (POSITION pos = commands.GetHeadPosition(); pos;)
        m_lstExtendedCommands.AddTail(commands.GetNext(pos));
    OnKeysChanged();
}

void CZynCalculator::Serialize(CArchive& archive)
{
    CZynPopupMenuBar::Serialize(archive);
    // Buttons that came from the archive are replaced by freshly made ones, which point to this
    // calculator.
    if (archive.IsLoading())
        OnKeysChanged();
}

// --- Places

void CZynCalculator::LayoutButtons()
{
    if (!m_hWnd || GetCount() < 2)
        return;
    auto scale = [this](int n) { return CZynCommonTools::ScaleByDpi(n, this); };
    CRect client;
    GetClientRect(client);
    const int m = scale(std::min(client.Width(), client.Height()) < scale(150) ? 1 : 3);
    client.DeflateRect(m, m);
    const int width = std::max(scale(MinKeySize), client.Width() / Columns);
    CRect displayRect = client;
    displayRect.bottom = displayRect.top + CZynCommonTools::GetTextHeight(this) + 4 * m + scale(2);
    // max keeps the division valid when there are no rows.
    const int height = std::max(scale(MinKeySize), (client.bottom - displayRect.bottom) / std::max(m_nRows, 1));

    CPoint pt(client.left, displayRect.bottom);
    for (int i = 2; i < GetCount(); ++i) {
        CRect rect(pt, CSize(width, height));
        rect.DeflateRect(m, m);
        GetButton(i)->SetRect(rect);
        pt.x += width;
        // Button 2 is the first of the grid, so buttons 6, 11, 16 and so on end a row.
        if ((i - 1) % Columns == 0)
            pt = CPoint(client.left, pt.y + height);
    }
    // Above the last column
    displayRect.DeflateRect(m, m);
    CRect backRect = displayRect;
    // The same left and right edges as the keys of the fifth column below.
    backRect.left = client.left + (Columns - 1) * width + m;
    backRect.right = client.left + Columns * width - m;
    GetButton(1)->SetRect(backRect);
    displayRect.right = backRect.left - 2 * m;
    GetButton(0)->SetRect(displayRect);
}

// Gives every key the size of the largest face plus padding, but not less than the minimum.
// Unscaled, with short faces, a cell is 25 + 2 * 3 = 31 wide and the bar 5 * 31 + 6 = 161;
// LayoutButtons takes the 6 off again and arrives at 31.
CSize CZynCalculator::GetPopupBarSize(BOOL)
{
    const int m = CZynCommonTools::ScaleByDpi(3, this), min = CZynCommonTools::ScaleByDpi(MinKeySize, this);
    const int padding = 2 * m + CZynCommonTools::ScaleByDpi(8, this);
    CSize cell(min + 2 * m, min + 2 * m);
    CClientDC dc(this);
    CFont* oldFont = SelectDefaultFont(&dc);
    for (int i = 1; i < GetCount(); ++i) {
        // The cast relies on the loop starting at 1: all buttons but the display are calculator
        // keys.
        const auto* key = static_cast<CCalculatorButton*>(GetButton(i));
        CString face = key->m_strFace.IsEmpty() ? key->m_strText : key->m_strFace;
        // The & only marks the letter to underline and takes no room of its own.
        if (key->m_bUserCommand)
            face.Remove(u'&');
        const CSize size = dc.GetTextExtent(face);
        cell = CSize(std::max(cell.cx, size.cx + padding), std::max(cell.cy, size.cy + padding));
    }
    dc.SelectObject(oldFont);
    // Of the six margins two lie around the whole bar and four belong to the display, as in
    // LayoutButtons.
    return CSize(cell.cx * Columns + 2 * m, CZynCommonTools::GetTextHeight(this) + m_nRows * cell.cy + 6 * m);
}

void CZynCalculator::OnSize(UINT type, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(type, cx, cy);
    LayoutButtons();
    Invalidate();
}

// Starts behind the display, which therefore can't be pressed. The gaps between keys give -1 too.
int CZynCalculator::HitTest(CPoint point) const
{
    for (int i = 1; i < GetCount(); ++i)
        if (GetButton(i)->GetRect().PtInRect(point))
            return i;
    return -1;
}

// --- Look

void CZynCalculator::DoPaint(CDC* dc)
{
    CZynPopupMenuBar::DoPaint(dc);
    CRect client;
    GetClientRect(client);
    if (m_bBorder)
        Theme().DrawControlBorder(dc, client, this, FALSE);
    if (m_bShowFocus && ::GetFocus() == m_hWnd) {
        client.DeflateRect(1, 1);
        dc->DrawFocusRect(client);
    }
}

// Returns whether the button should still draw its text; a derived class can paint the key
// completely and return FALSE.
BOOL CZynCalculator::OnDrawButton(CDC* dc, CRect rect, CCalculatorButton* button, int state, UINT command)
{
    return Theme().DrawCalculatorButton(dc, rect, button, state, int(command));
}

BOOL CZynCalculator::OnDrawDisplay(CDC* dc, CRect rect, const CString& text, BOOL memory)
{
    return Theme().DrawCalculatorDisplay(dc, rect, text, memory);
}

// Fetches text and memory mark into button 0. Before Rebuild there is no such button, and nothing
// happens.
void CZynCalculator::RedrawDisplay()
{
    auto* display = DYNAMIC_DOWNCAST(CCalculatorDisplay, GetButton(0));
    if (!display)
        return;
    display->m_strText = GetShownText();
    display->m_bMemory = HasMemory();
    InvalidateRect(display->GetRect());
}

LRESULT CZynCalculator::OnChangeVisualManager(WPARAM, LPARAM)
{
    Invalidate();
    return 0;
}

// Every key shows the message of the calculator's own command, whatever its id; -1 or a missing
// command id brings back the idle message.
void CZynCalculator::ShowCommandMessageString(UINT id)
{
    if (CWnd* owner = GetOwner())
        owner->SendMessage(WM_SETMESSAGESTRING,
                           id == UINT(-1) || !m_nCommandId ? UINT(AFX_IDS_IDLEMESSAGE) : m_nCommandId);
}

// --- Mouse

void CZynCalculator::ShowPressed(int index)
{
    if (index == m_nPressedKey)
        return;
    // Visits the key released and the key pressed. From 4 to 9, the exchange yields 4 and stores
    // 9, so 4 loses the Pressed style and 9 gains it. An index of -1 only releases.
    for (int i : {std::exchange(m_nPressedKey, index), index}) {
        CZynToolbarButton* key = GetButton(i);
        if (!key)
            continue;
        key->m_nStyle =
            i == index ? key->m_nStyle | CZynToolbarButton::Pressed : key->m_nStyle & ~UINT(CZynToolbarButton::Pressed);
        InvalidateRect(key->GetRect());
    }
}

void CZynCalculator::OnLButtonDown(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    if (!GetPopupMenu()) // an open popup leaves the focus where it is
        SetFocus();
    // Moving the focus runs handlers of other windows, which may have destroyed this one.
    const int hit = ::IsWindow(hwnd) ? HitTest(point) : -1;
    if (hit < 0)
        return;
    // A key typed just before may still wait for its release, which must not hit the key now
    // pressed by mouse.
    KillTimer(TimerPressed);
    ShowPressed(hit);
    m_bMousePressed = TRUE;
    SetCapture();
}

void CZynCalculator::OnLButtonUp(UINT, CPoint point)
{
    if (!std::exchange(m_bMousePressed, FALSE))
        return;
    // ShowPressed(-1) below resets the member, so the index is copied first.
    const int pressed = m_nPressedKey;
    if (GetCapture() == this)
        ReleaseCapture();
    ShowPressed(-1);
    // Releasing over another key or a gap cancels the click. The command runs last, when capture
    // and look are already back to normal.
    if (pressed >= 0 && HitTest(point) == pressed)
        OnButtonClicked(GetButton(pressed));
}

void CZynCalculator::OnCancelMode()
{
    // With the flag cleared, a later OnLButtonUp does nothing.
    if (std::exchange(m_bMousePressed, FALSE))
        ShowPressed(-1);
    CZynPopupMenuBar::OnCancelMode();
}

BOOL CZynCalculator::OnButtonClicked(CZynToolbarButton* button)
{
    if (auto* key = DYNAMIC_DOWNCAST(CCalculatorButton, button))
        PressKey(key->m_nCommand, key->m_nDigit);
    return TRUE;
}

// --- Keyboard

BOOL CZynCalculator::ProcessKey(UINT key, BOOL virtualKey)
{
    const BOOL ctrl = ::GetKeyState(VK_CONTROL) < 0;
    // Ctrl counts only by itself; together with Alt or Shift it presses no key.
    if (ctrl && (::GetKeyState(VK_MENU) < 0 || ::GetKeyState(VK_SHIFT) < 0))
        return FALSE;
    for (int i = 1; i < GetCount(); ++i) {
        auto* keyButton = DYNAMIC_DOWNCAST(CCalculatorButton, GetButton(i));
        if (!keyButton || !keyButton->Matches(key, virtualKey, ctrl))
            continue;
        // Declared before keepOpen and so destroyed after it: keepOpen writes to a member on
        // leaving, and the popup must still be held then.
        CZynPopupMenu::KeepAlive keep(GetPopupMenu());
        ShowPressed(i);
        // Nobody sends a release for a typed key, so OnTimer lets it up after a tenth of a second.
        SetTimer(TimerPressed, 100, nullptr);
        // A typed = and Enter press the same key, but only = sets m_bKeepOpen, and only while the
        // click is handled.
        CZynValueScope keepOpen(m_bKeepOpen, BOOL(key == '=' && !virtualKey));
        OnButtonClicked(keyButton);
        return TRUE;
    }
    return FALSE;
}

// Takes the keyboard for a calculator in a popup. Characters are used up even if no key matches,
// so they don't reach the window behind.
BOOL CZynCalculator::TranslateKey(MSG* msg)
{
    const UINT key = UINT(msg->wParam);
    if (msg->message == WM_CHAR) {
        ProcessKey(key, FALSE);
        return TRUE;
    }
    if (msg->message != WM_KEYDOWN)
        return FALSE;
    CZynPopupMenu* popup = GetPopupMenu();
    if (popup && (key == VK_ESCAPE || key == VK_TAB)) {
        // Kept because ProcessKey may already close the popup; sending to a handle that is gone
        // simply fails.
        const HWND hwnd = popup->m_hWnd;
        if (key == VK_TAB && m_bHasOperand) // what was typed is taken along
            ProcessKey(VK_RETURN, TRUE);
        ::SendMessageW(hwnd, WM_CLOSE, 0, 0);
        // Escape ends here, but Tab is passed on so that it can still move the focus.
        return key == VK_ESCAPE;
    }
    if (!ProcessKey(key, TRUE))
        ::TranslateMessage(msg); // the character comes next
    return TRUE;
}

BOOL CZynCalculator::PreTranslateMessage(MSG* msg)
{
    // Outside a popup only keys that match are used up; the rest goes on to the base class and the
    // window around.
    if (GetPopupMenu() ? TranslateKey(msg)
                       : (msg->message == WM_CHAR || msg->message == WM_KEYDOWN) &&
                             ProcessKey(UINT(msg->wParam), msg->message == WM_KEYDOWN))
        return TRUE;
    return CZynPopupMenuBar::PreTranslateMessage(msg);
}

void CZynCalculator::OnTimer(UINT_PTR idEvent)
{
    if (idEvent != TimerPressed) {
        CZynPopupMenuBar::OnTimer(idEvent);
        return;
    }
    KillTimer(TimerPressed);
    // A key held by the mouse stays down until OnLButtonUp or OnCancelMode.
    if (!m_bMousePressed)
        ShowPressed(-1);
}

void CZynCalculator::OnSetFocus(CWnd*)
{
    if (m_bShowFocus || m_bBorder) // whose colour may tell of the focus
        Invalidate();
}

void CZynCalculator::OnKillFocus(CWnd*)
{
    if (m_bShowFocus || m_bBorder)
        Invalidate();
}

// --- Screen readers

HRESULT CZynCalculator::get_accName(VARIANT child, BSTR* name)
{
    if (!name || child.vt != VT_I4)
        return E_INVALIDARG;
    // Keys and display are children and answered by the toolbar; only the calculator as a whole is
    // answered here, by its window text if it has one.
    if (child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accName(child, name);
    CString shownName;
    GetWindowText(shownName);
    return Answer(name, shownName.IsEmpty() ? CString(u"Calculator") : shownName);
}

HRESULT CZynCalculator::get_accValue(VARIANT child, BSTR* value)
{
    if (!value || child.vt != VT_I4)
        return E_INVALIDARG;
    // The calculator's own value is the number on its display.
    return child.lVal == CHILDID_SELF ? Answer(value, GetShownText()) : CZynToolBar::get_accValue(child, value);
}

HRESULT CZynCalculator::get_accState(VARIANT child, VARIANT* state)
{
    if (!state || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accState(child, state);
    state->vt = VT_I4;
    state->lVal = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_DEFAULT | (::GetFocus() == m_hWnd ? STATE_SYSTEM_FOCUSED : 0);
    return S_OK;
}

HRESULT CZynCalculator::get_accHelp(VARIANT child, BSTR* help)
{
    if (!help || child.vt != VT_I4)
        return E_INVALIDARG;
    return child.lVal == CHILDID_SELF ? Answer(help, CString(u"Calculator")) : CZynToolBar::get_accHelp(child, help);
}
