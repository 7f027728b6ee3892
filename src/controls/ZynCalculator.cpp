#include "controls/ZynCalculator.h"

#include <algorithm>

#include "controls/ZynEdit.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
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

constexpr int Columns = 5;
constexpr int MinKeySize = 25;

constexpr UINT Virtual1 = CCalculatorButton::FirstIsVirtual, Virtual12 = Virtual1 | CCalculatorButton::SecondIsVirtual;

struct KeyDefinition {
    UINT command;
    LPCTSTR name;
    LPCTSTR face; // null: the name
    UINT key1;
    UINT key2;
    UINT kinds;
    BOOL ctrl;
};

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
    explicit EditOwner(CZynEdit& edit) : m_hwnd(edit.m_hWnd) {}

    void TakeResult(const CString& strResult) override
    {
        CZynEdit* pEdit = Find();
        CString strOld;
        if (!pEdit)
            return;
        pEdit->GetWindowText(strOld);
        if (strOld == strResult)
            return;
        pEdit->SetWindowText(strResult);
        if ((pEdit = Find())) {
            pEdit->SetModify();
            pEdit->OnAfterUpdate();
        }
    }
    void OnUserCommand(CZynCalculator* pCalculator, UINT nCommand) override
    {
        if (CZynEdit* pEdit = Find())
            pEdit->OnCalculatorUserCommand(pCalculator, nCommand);
    }
    void OnClosed() override
    {
        if (CZynEdit* pEdit = Find())
            pEdit->OnCalculatorClosed();
    }

private:
    CZynEdit* Find() const
    {
        return ::IsWindow(m_hwnd) ? DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(m_hwnd)) : nullptr;
    }

    HWND m_hwnd; // the edit may go first
};

}

// --- Keys and display

void CCalculatorButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto& key = static_cast<const CCalculatorButton&>(other);
    m_nDigit = key.m_nDigit;
    m_nCommand = key.m_nCommand;
    m_nKey1 = key.m_nKey1;
    m_nKey2 = key.m_nKey2;
    m_nKeyKinds = key.m_nKeyKinds;
    m_bCtrl = key.m_bCtrl;
    m_bUserCommand = key.m_bUserCommand;
    m_strFace = key.m_strFace;
    m_pCalculator = key.m_pCalculator;
}

BOOL CCalculatorButton::Matches(UINT nKey, BOOL bVirtualKey, BOOL bCtrl) const
{
    if (!nKey || (m_bCtrl && !bCtrl))
        return FALSE;
    auto matches = [&](UINT nOwn, UINT nKind) { return nOwn == nKey && !(m_nKeyKinds & nKind) == !bVirtualKey; };
    return matches(m_nKey1, FirstIsVirtual) || matches(m_nKey2, SecondIsVirtual);
}

void CCalculatorButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL customize, BOOL highlight, BOOL,
                               BOOL)
{
    const int nState = customize ? Normal : IsPressed() || IsChecked() ? Marked : highlight ? Hot : Normal;
    if (!m_pCalculator || !m_pCalculator->OnDrawButton(dc, rect, this, nState, m_nCommand))
        return;
    const COLORREF clrOld = dc->SetTextColor(
        CZynVisualManager::GetInstance()->GetCalculatorButtonTextColor(m_bUserCommand, int(m_nCommand)));
    CRect rectText = rect;
    if (nState == Marked)
        rectText.OffsetRect(1, 1);
    const UINT nFormat = DT_CENTER | DT_VCENTER | DT_SINGLELINE | (m_bUserCommand ? 0u : UINT(DT_NOPREFIX));
    dc->DrawText(m_strFace.IsEmpty() ? m_strText : m_strFace, rectText, nFormat);
    dc->SetTextColor(clrOld);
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
    const COLORREF clr = CZynVisualManager::GetInstance()->GetCalculatorDisplayTextColor();
    const COLORREF clrOld = dc->SetTextColor(clr == COLORREF(-1) ? SystemInfo().m_clrWindowText : clr);
    CRect rectText = rect;
    rectText.DeflateRect(CZynCommonTools::ScaleByDpi(4, m_pCalculator), CZynCommonTools::ScaleByDpi(2, m_pCalculator));
    if (m_bMemory) {
        dc->DrawText(u"M", rectText, DT_LEFT | DT_VCENTER | DT_SINGLELINE);
        rectText.left += dc->GetTextExtent(u"M").cx;
    }
    dc->DrawText(m_strText, rectText, DT_RIGHT | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
    dc->SetTextColor(clrOld);
}

BOOL CCalculatorDisplay::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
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

CZynCalculator::CZynCalculator(double dValue, UINT nCommandId) : m_nCommandId(nCommandId)
{
    m_bLocked = TRUE; // nobody rearranges its keys
    m_bNoImageColumn = TRUE;
    if (dValue)
        SetValue(dValue);
}

CZynCalculator::CZynCalculator(double dValue, UINT nCommandId, CZynEdit* pEdit) : CZynCalculator(dValue, nCommandId)
{
    if (pEdit)
        m_pOwner = std::make_unique<EditOwner>(*pEdit);
}

CZynCalculator::CZynCalculator(double dValue, UINT nCommandId, std::unique_ptr<CZynCalculatorOwner> pOwner)
    : CZynCalculator(dValue, nCommandId)
{
    m_pOwner = std::move(pOwner);
}

CZynCalculator::~CZynCalculator() = default;

BOOL CZynCalculator::Create(CWnd* pParent, const RECT& rect, UINT nID)
{
    if (!CZynPopupMenuBar::Create(pParent, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP, nID))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~(CBRS_GRIPPER | CBRS_BORDER_ANY));
    SetOwner(pParent);
    m_nCommandId = nID;
    SetWindowPos(&wndTop, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, SWP_NOACTIVATE);
    return TRUE;
}

int CZynCalculator::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynPopupMenuBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    Rebuild();
    return 0;
}

void CZynCalculator::OnDestroy()
{
    KillTimer(TimerPressed);
    std::unique_ptr<CZynCalculatorOwner> pOwner = std::move(m_pOwner);
    CZynPopupMenuBar::OnDestroy();
    if (pOwner)
        pOwner->OnClosed();
}

void CZynCalculator::Rebuild()
{
    if (!m_hWnd)
        return;
    RemoveAllButtons();
    m_nPressedKey = m_nHighlighted = m_nHot = -1;

    auto* pDisplay = new CCalculatorDisplay;
    pDisplay->m_pCalculator = this;
    InsertButtonObject(pDisplay);

    auto add = [this](UINT nCommand, int nDigit, const CString& strText) {
        auto* pKey = new CCalculatorButton;
        pKey->m_pCalculator = this;
        pKey->m_nDigit = nDigit;
        pKey->m_nCommand = nCommand;
        pKey->m_bUserCommand = nCommand >= FirstUserCommand;
        pKey->m_strText = strText;
        if (nDigit >= 0) {
            pKey->m_strText = CString(TCHAR(u'0' + nDigit), 1);
            pKey->m_nKey1 = UINT('0' + nDigit);
        } else if (pKey->m_bUserCommand) {
            const int nMnemonic = strText.Find(u'&') + 1;
            if (nMnemonic > 0 && nMnemonic < strText.GetLength())
                pKey->m_nKey1 = UINT(CString(strText[nMnemonic], 1).MakeLower()[0]);
        } else if (auto* p = std::ranges::find(Keys, nCommand, &KeyDefinition::command); p != std::end(Keys)) {
            pKey->m_strText = p->name;
            pKey->m_strFace = p->face ? p->face : u"";
            if (nCommand == Point)
                pKey->m_strFace = CString(CZynCommonTools::GetDecimalSeparator(), 1);
            pKey->m_nKey1 = p->key1;
            pKey->m_nKey2 = p->key2;
            pKey->m_nKeyKinds = p->kinds;
            pKey->m_bCtrl = p->ctrl;
        }
        InsertButtonObject(pKey);
    };
    add(Backspace, -1, CString());
    for (const GridKey& key : Grid)
        add(key.command, key.digit, CString());
    for (POSITION pos = m_lstExtendedCommands.GetHeadPosition(); pos;)
        if (const UINT nCommand = m_lstExtendedCommands.GetNext(pos); nCommand >= Sine && nCommand <= Pi)
            add(nCommand, -1, CString());
    UINT nUserCommand = FirstUserCommand;
    for (POSITION pos = m_lstUserCommands.GetHeadPosition(); pos;)
        add(nUserCommand++, -1, m_lstUserCommands.GetNext(pos));

    m_nRows = (GetCount() - 2 + Columns - 1) / Columns;
    RedrawDisplay();
}

void CZynCalculator::OnKeysChanged()
{
    if (!m_hWnd)
        return;
    Rebuild();
    LayoutButtons();
    Invalidate();
}

void CZynCalculator::SetUserCommands(const CStringList& lstLabels)
{
    m_lstUserCommands.RemoveAll();
    for (POSITION pos = lstLabels.GetHeadPosition(); pos;)
        m_lstUserCommands.AddTail(lstLabels.GetNext(pos));
    OnKeysChanged();
}

void CZynCalculator::SetExtendedCommands(const CList<UINT, UINT>& lstCommands)
{
    m_lstExtendedCommands.RemoveAll();
    for (POSITION pos = lstCommands.GetHeadPosition(); pos;)
        m_lstExtendedCommands.AddTail(lstCommands.GetNext(pos));
    OnKeysChanged();
}

void CZynCalculator::Serialize(CArchive& archive)
{
    CZynPopupMenuBar::Serialize(archive);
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
    const int nWidth = std::max(scale(MinKeySize), client.Width() / Columns);
    CRect rectDisplay = client;
    rectDisplay.bottom = rectDisplay.top + CZynCommonTools::GetTextHeight(this) + 4 * m + scale(2);
    const int nHeight = std::max(scale(MinKeySize), (client.bottom - rectDisplay.bottom) / std::max(m_nRows, 1));

    CPoint pt(client.left, rectDisplay.bottom);
    for (int i = 2; i < GetCount(); ++i) {
        CRect rect(pt, CSize(nWidth, nHeight));
        rect.DeflateRect(m, m);
        GetButton(i)->SetRect(rect);
        pt.x += nWidth;
        if ((i - 1) % Columns == 0)
            pt = CPoint(client.left, pt.y + nHeight);
    }
    // Above the last column
    rectDisplay.DeflateRect(m, m);
    CRect rectBack = rectDisplay;
    rectBack.left = client.left + (Columns - 1) * nWidth + m;
    rectBack.right = client.left + Columns * nWidth - m;
    GetButton(1)->SetRect(rectBack);
    rectDisplay.right = rectBack.left - 2 * m;
    GetButton(0)->SetRect(rectDisplay);
}

CSize CZynCalculator::GetPopupBarSize(BOOL)
{
    const int m = CZynCommonTools::ScaleByDpi(3, this), nMin = CZynCommonTools::ScaleByDpi(MinKeySize, this);
    const int nPadding = 2 * m + CZynCommonTools::ScaleByDpi(8, this);
    CSize cell(nMin + 2 * m, nMin + 2 * m);
    CClientDC dc(this);
    CFont* pOldFont = SelectDefaultFont(&dc);
    for (int i = 1; i < GetCount(); ++i) {
        const auto* pKey = static_cast<CCalculatorButton*>(GetButton(i));
        CString strFace = pKey->m_strFace.IsEmpty() ? pKey->m_strText : pKey->m_strFace;
        if (pKey->m_bUserCommand)
            strFace.Remove(u'&');
        const CSize size = dc.GetTextExtent(strFace);
        cell = CSize(std::max(cell.cx, size.cx + nPadding), std::max(cell.cy, size.cy + nPadding));
    }
    dc.SelectObject(pOldFont);
    return CSize(cell.cx * Columns + 2 * m, CZynCommonTools::GetTextHeight(this) + m_nRows * cell.cy + 6 * m);
}

void CZynCalculator::OnSize(UINT nType, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(nType, cx, cy);
    LayoutButtons();
    Invalidate();
}

int CZynCalculator::HitTest(CPoint point) const
{
    for (int i = 1; i < GetCount(); ++i)
        if (GetButton(i)->GetRect().PtInRect(point))
            return i;
    return -1;
}

// --- Look

void CZynCalculator::DoPaint(CDC* pDC)
{
    CZynPopupMenuBar::DoPaint(pDC);
    CRect client;
    GetClientRect(client);
    if (m_bBorder)
        CZynVisualManager::GetInstance()->DrawControlBorder(pDC, client, this, FALSE);
    if (m_bShowFocus && ::GetFocus() == m_hWnd) {
        client.DeflateRect(1, 1);
        pDC->DrawFocusRect(client);
    }
}

BOOL CZynCalculator::OnDrawButton(CDC* pDC, CRect rect, CCalculatorButton* pButton, int nState, UINT nCommand)
{
    return CZynVisualManager::GetInstance()->DrawCalculatorButton(pDC, rect, pButton, nState, int(nCommand));
}

BOOL CZynCalculator::OnDrawDisplay(CDC* pDC, CRect rect, const CString& strText, BOOL bMemory)
{
    return CZynVisualManager::GetInstance()->DrawCalculatorDisplay(pDC, rect, strText, bMemory);
}

void CZynCalculator::RedrawDisplay()
{
    auto* pDisplay = DYNAMIC_DOWNCAST(CCalculatorDisplay, GetButton(0));
    if (!pDisplay)
        return;
    pDisplay->m_strText = GetShownText();
    pDisplay->m_bMemory = HasMemory();
    InvalidateRect(pDisplay->GetRect());
}

LRESULT CZynCalculator::OnChangeVisualManager(WPARAM, LPARAM)
{
    Invalidate();
    return 0;
}

void CZynCalculator::ShowCommandMessageString(UINT nID)
{
    if (CWnd* pOwner = GetOwner())
        pOwner->SendMessage(WM_SETMESSAGESTRING,
                            nID == UINT(-1) || !m_nCommandId ? UINT(AFX_IDS_IDLEMESSAGE) : m_nCommandId);
}

// --- Mouse

void CZynCalculator::ShowPressed(int nIndex)
{
    if (nIndex == m_nPressedKey)
        return;
    for (int i : {std::exchange(m_nPressedKey, nIndex), nIndex}) {
        CZynToolbarButton* pKey = GetButton(i);
        if (!pKey)
            continue;
        pKey->m_nStyle = i == nIndex ? pKey->m_nStyle | CZynToolbarButton::Pressed
                                     : pKey->m_nStyle & ~UINT(CZynToolbarButton::Pressed);
        InvalidateRect(pKey->GetRect());
    }
}

void CZynCalculator::OnLButtonDown(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    if (!GetPopupMenu()) // an open popup leaves the focus where it is
        SetFocus();
    const int nHit = ::IsWindow(hwnd) ? HitTest(point) : -1;
    if (nHit < 0)
        return;
    KillTimer(TimerPressed);
    ShowPressed(nHit);
    m_bMousePressed = TRUE;
    SetCapture();
}

void CZynCalculator::OnLButtonUp(UINT, CPoint point)
{
    if (!std::exchange(m_bMousePressed, FALSE))
        return;
    const int nPressed = m_nPressedKey;
    if (GetCapture() == this)
        ReleaseCapture();
    ShowPressed(-1);
    if (nPressed >= 0 && HitTest(point) == nPressed)
        OnButtonClicked(GetButton(nPressed));
}

void CZynCalculator::OnCancelMode()
{
    if (std::exchange(m_bMousePressed, FALSE))
        ShowPressed(-1);
    CZynPopupMenuBar::OnCancelMode();
}

BOOL CZynCalculator::OnButtonClicked(CZynToolbarButton* pButton)
{
    if (auto* pKey = DYNAMIC_DOWNCAST(CCalculatorButton, pButton))
        PressKey(pKey->m_nCommand, pKey->m_nDigit);
    return TRUE;
}

// --- Keyboard

BOOL CZynCalculator::ProcessKey(UINT nKey, BOOL bVirtualKey)
{
    const BOOL bCtrl = ::GetKeyState(VK_CONTROL) < 0;
    if (bCtrl && (::GetKeyState(VK_MENU) < 0 || ::GetKeyState(VK_SHIFT) < 0))
        return FALSE;
    for (int i = 1; i < GetCount(); ++i) {
        auto* pKey = DYNAMIC_DOWNCAST(CCalculatorButton, GetButton(i));
        if (!pKey || !pKey->Matches(nKey, bVirtualKey, bCtrl))
            continue;
        CZynPopupMenu::KeepAlive keep(GetPopupMenu());
        ShowPressed(i);
        SetTimer(TimerPressed, 100, nullptr);
        CZynValueScope keepOpen(m_bKeepOpen, BOOL(nKey == '=' && !bVirtualKey));
        OnButtonClicked(pKey);
        return TRUE;
    }
    return FALSE;
}

BOOL CZynCalculator::TranslateKey(MSG* pMsg)
{
    const UINT nKey = UINT(pMsg->wParam);
    if (pMsg->message == WM_CHAR) {
        ProcessKey(nKey, FALSE);
        return TRUE;
    }
    if (pMsg->message != WM_KEYDOWN)
        return FALSE;
    CZynPopupMenu* pPopup = GetPopupMenu();
    if (pPopup && (nKey == VK_ESCAPE || nKey == VK_TAB)) {
        pPopup->SendMessage(WM_CLOSE);
        return nKey == VK_ESCAPE;
    }
    if (!ProcessKey(nKey, TRUE))
        ::TranslateMessage(pMsg); // the character comes next
    return TRUE;
}

BOOL CZynCalculator::PreTranslateMessage(MSG* pMsg)
{
    if (GetPopupMenu() ? TranslateKey(pMsg)
                       : (pMsg->message == WM_CHAR || pMsg->message == WM_KEYDOWN) &&
                             ProcessKey(UINT(pMsg->wParam), pMsg->message == WM_KEYDOWN))
        return TRUE;
    return CZynPopupMenuBar::PreTranslateMessage(pMsg);
}

void CZynCalculator::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent != TimerPressed) {
        CZynPopupMenuBar::OnTimer(nIDEvent);
        return;
    }
    KillTimer(TimerPressed);
    if (!m_bMousePressed)
        ShowPressed(-1);
}

void CZynCalculator::OnSetFocus(CWnd*)
{
    if (m_bShowFocus)
        Invalidate();
}

void CZynCalculator::OnKillFocus(CWnd*)
{
    if (m_bShowFocus)
        Invalidate();
}

// --- Screen readers

HRESULT CZynCalculator::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accName(child, pName);
    CString strName;
    GetWindowText(strName);
    return Answer(pName, strName.IsEmpty() ? CString(u"Calculator") : strName);
}

HRESULT CZynCalculator::get_accValue(VARIANT child, BSTR* pValue)
{
    if (!pValue || child.vt != VT_I4)
        return E_INVALIDARG;
    return child.lVal == CHILDID_SELF ? Answer(pValue, GetShownText()) : CZynToolBar::get_accValue(child, pValue);
}

HRESULT CZynCalculator::get_accState(VARIANT child, VARIANT* pState)
{
    if (!pState || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return CZynToolBar::get_accState(child, pState);
    pState->vt = VT_I4;
    pState->lVal = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_DEFAULT | (::GetFocus() == m_hWnd ? STATE_SYSTEM_FOCUSED : 0);
    return S_OK;
}

HRESULT CZynCalculator::get_accHelp(VARIANT child, BSTR* pHelp)
{
    if (!pHelp || child.vt != VT_I4)
        return E_INVALIDARG;
    return child.lVal == CHILDID_SELF ? Answer(pHelp, CString(u"Calculator")) : CZynToolBar::get_accHelp(child, pHelp);
}
