/*
 * Puts a child window behind a visual object and paints a picture of it where the real one can't
 * show. The window is made late: the first drawing or placement under an owner window goes through
 * GetHostedWnd, and RepositionHostedWnd then brings place and visibility in line with the object.
 * On screen the window paints itself; while editing, printing or exporting, OnDraw paints m_image,
 * which TakePicture fills and SetDirty empties. The calls for colour themes keep the records in
 * m_states in step with the list of the base class.
 */
#include "visual/ZynWndHostVisualObject.h"

#include <cmath>
#include <utility>

#include "core/AccessibleParts.h"
#include "core/ZynCommonTools.h"
#include "core/ZynHostedWindow.h"
#include "core/ZynSystemInfo.h"
#include "drawing/PaperPicture.h"
#include "drawing/ZynGdiPainter.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNAMIC(CZynWndHostVisualObject, CZynBaseVisualObject)

CZynWndHostVisualObject::CZynWndHostVisualObject(CZynVisualContainer* container, CRuntimeClass* windowClass)
    : m_pWindowClass(windowClass), m_textFormat(CString(), 0)
{
    if (container)
        container->AddObject(this);
}

CZynWndHostVisualObject::~CZynWndHostVisualObject()
{
    // The handle may already have gone with the parent window, while the CWnd object is still
    // owned here and has to be deleted either way.
    if (AfxGetSafeHwnd(m_pWnd))
        m_pWnd->DestroyWindow();
    delete m_pWnd;
}

// --- The window

CWnd* CZynWndHostVisualObject::GetExistingWnd() const
{
    // Windows destroys children with their parent, so a CWnd object can be left without a handle;
    // that counts as no window.
    return AfxGetSafeHwnd(m_pWnd) ? m_pWnd : nullptr;
}

CWnd* CZynWndHostVisualObject::GetHostedWnd()
{
    // Without an owner there is nothing to be a child of. Null isn't remembered, so a later call
    // tries again.
    if (GetExistingWnd() || !AfxGetSafeHwnd(m_pOwnerWnd))
        return GetExistingWnd();
    delete std::exchange(m_pWnd, nullptr); // one that went with its parent
    m_pWnd = CreateHostedWnd(GetWindowPlace(), UINT(m_nId), m_pOwnerWnd);
    if (!GetExistingWnd())
        return nullptr;
    m_pOwnerWnd->ModifyStyleEx(0, WS_EX_CONTROLPARENT); // the Tab key finds it
    m_pWnd->ModifyStyle(0, WS_CLIPSIBLINGS);            // others may be moved over it
    // This ends in RepositionHostedWnd, which calls GetHostedWnd again. As m_pWnd is set by now,
    // that call returns it and no second window is made.
    UpdateFont();
    // Named with its class, the call passes by the override, so m_image stays as it is.
    CZynBaseVisualObject::SetDirty(TRUE, TRUE);
    return m_pWnd;
}

CWnd* CZynWndHostVisualObject::CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent)
{
    if (!m_pContainer || !m_pWindowClass || !m_pWindowClass->IsDerivedFrom(RUNTIME_CLASS(CWnd)))
        return nullptr;
    // Null for classes that only have DECLARE_DYNAMIC; both attempts below are then passed over.
    // The cast holds because IsDerivedFrom was asked first.
    auto* window = static_cast<CWnd*>(m_pWindowClass->CreateObject());
    auto* creator = dynamic_cast<CZynHostedWindow*>(window);
    // A class that can create its own window is asked alone. If it fails, the container doesn't
    // get a try, since that is for windows without this interface.
    if (creator && creator->CreateHostedWindow(rect, parent, id, WS_CHILD | WS_VISIBLE))
        return window;
    if (window && !creator && m_pContainer->CreateObjectWnd(this, window, rect, id, parent))
        return window;
    // The caller owns what is returned, so a window object that couldn't be created must be freed
    // here.
    delete window;
    return nullptr;
}

CRect CZynWndHostVisualObject::GetWindowPlace()
{
    const CZynRect place = ToWindow(m_rect);
    // Edges are rounded, not the size, so neighbours that share an edge still meet: 20.4 becomes
    // 20 for both of them.
    CRect rect(int(std::lround(place.left)), int(std::lround(place.top)), int(std::lround(place.right)),
               int(std::lround(place.bottom)));
    // Closed combo boxes know their height themselves.
    if (CWnd* window = GetExistingWnd(); CZynCommonTools::IsWindowClass(window, u"COMBOBOX", u"ComboBoxEx32")) {
        // These are screen coordinates, which doesn't matter here because only the height is
        // taken.
        CRect present;
        window->GetWindowRect(present);
        rect.bottom = rect.top + present.Height();
    }
    return rect;
}

void CZynWndHostVisualObject::RepositionHostedWnd()
{
    // The window on the screen isn't moved, shown or hidden for the sake of paper or a file.
    if (m_pContainer && (m_pContainer->m_bPrinting || m_pContainer->m_bExporting))
        return;
    CWnd* window = GetHostedWnd();
    if (!window)
        return;
    // The present place is brought into the owner's client coordinates, those of GetWindowPlace.
    // Every drawing comes through here, so an unchanged window must not be moved again.
    CRect present;
    window->GetWindowRect(present);
    m_pOwnerWnd->ScreenToClient(present);
    if (const CRect wanted = GetWindowPlace(); wanted != present)
        window->SetWindowPos(nullptr, wanted.left, wanted.top, wanted.Width(), wanted.Height(),
                             SWP_NOACTIVATE | SWP_NOZORDER);
    const BOOL isShown = m_bVisible && !IsEditMode();
    // The style bit is the window's own. IsWindowVisible would also be false under a hidden parent
    // and cause a ShowWindow at each call.
    if (isShown != ((window->GetStyle() & WS_VISIBLE) != 0))
        window->ShowWindow(isShown ? SW_SHOWNOACTIVATE : SW_HIDE);
}

CWnd* CZynWndHostVisualObject::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    CWnd* previous = CZynBaseVisualObject::SetOwnerWnd(window, redraw);
    // The base class must have the new owner first, because GetHostedWnd creates the window only
    // under an owner.
    RepositionHostedWnd();
    return previous;
}

void CZynWndHostVisualObject::SetScrollOffset(const CZynPoint& offset)
{
    CZynBaseVisualObject::SetScrollOffset(offset);
    RepositionHostedWnd();
}

// --- Its font

void CZynWndHostVisualObject::SetTextFormat(const CZynTextFormat& format, BOOL redraw)
{
    m_textFormat = format;
    UpdateFont();
    SetDirty(TRUE, redraw);
}

// Gives the window a font made from m_textFormat. Without a window nothing is lost, as
// GetHostedWnd calls this again after creating one.
void CZynWndHostVisualObject::UpdateFont()
{
    CWnd* window = GetExistingWnd();
    if (!window)
        return;
    // The interface's font is written into m_textFormat itself, so GetTextFormat returns that font
    // afterwards and no longer the empty format.
    if (m_textFormat.IsDefaultFont() || m_textFormat.GetFontSize() == 0) {
        LOGFONT regular{};
        CZynCommonTools::GetRegularFont(window)->GetLogFont(&regular);
        m_textFormat.CreateFromLogFont(regular);
        m_textFormat.ScaleFontSize(GetFontScale());
    }
    LOGFONT wanted{};
    m_textFormat.ToLogFont(wanted);
    // Its destructor deletes the former font on return, which is after SetFont has given the
    // window the new one.
    CFont old;
    old.Attach(m_font.Detach()); // the window uses it until it has the new one
    m_font.CreateFontIndirect(&wanted);
    window->SetFont(&m_font);
    // A closed combo box takes its height from its font, so the place has to be worked out again.
    RepositionHostedWnd();
}

void CZynWndHostVisualObject::SetScaleRatio(const CZynSize&)
{
    m_textFormat.ScaleFontSize(GetFontScale());
    UpdateFont();
}

void CZynWndHostVisualObject::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    // A DPI of zero on either side gives no usable ratio, so the size is then left alone.
    if (m_nDpi && dpi)
        m_textFormat.ScaleFontSize(double(dpi) / m_nDpi, FALSE);
    UpdateFont();
    SetDirty(TRUE, FALSE);
}

// --- Drawing: only where the window itself isn't shown

void CZynWndHostVisualObject::SetDirty(BOOL dirty, BOOL redraw)
{
    // An empty picture makes OnDraw take a new one. Clearing the dirty mark keeps the picture.
    if (dirty)
        m_image.Clear();
    CZynBaseVisualObject::SetDirty(dirty, redraw);
}

void CZynWndHostVisualObject::OnChangeVisualManager()
{
    SetDirty(TRUE, FALSE);
}

void CZynWndHostVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!GetHostedWnd())
        return;
    RepositionHostedWnd();
    const BOOL isPrinting = m_pContainer && m_pContainer->m_bPrinting;
    const BOOL isPicture = IsEditMode() || isPrinting || (m_pContainer && m_pContainer->m_bExporting);
    // The picture belongs to the static pass alone, so separate passes don't paint it twice.
    if (!isPicture || !(passes & ZynDrawStatic))
        return;
    // While editing, one picture serves until SetDirty empties it. For paper and export it is
    // taken anew each time, as typing in the window doesn't come through SetDirty.
    if (m_image.IsEmpty() || !IsEditMode() || isPrinting)
        TakePicture(); // the user may have written something
    if (!m_image.IsEmpty())
        manager->DrawImage(m_image, m_rect.TopLeft());
    if (isPrinting)
        m_image.Clear(); // the screen has other colours
}

void CZynWndHostVisualObject::OnHidden()
{
    // RepositionHostedWnd alone would create a window just to hide it.
    if (GetExistingWnd())
        RepositionHostedWnd();
}

void CZynWndHostVisualObject::TakePicture()
{
    m_image.Clear();
    CRect rect;
    m_pWnd->GetWindowRect(rect);
    // WM_PRINT with the non-client area starts at the window's upper left corner, so the bitmap is
    // as large as the whole window and begins at zero.
    const CRect area(CPoint(), rect.Size());
    HBITMAP bitmap = CZynGdiPainter::CreateDIB32(area.Size());
    CDC dc;
    if (!bitmap || !dc.CreateCompatibleDC(nullptr))
        return;
    HGDIOBJ old = ::SelectObject(dc, bitmap);
    dc.FillRect(area, &SystemInfo().m_brBarFace);
    // PRF_CHECKVISIBLE is left out on purpose of the edit mode, where the window is hidden and
    // would otherwise print nothing.
    m_pWnd->SendMessage(WM_PRINT, WPARAM(dc.m_hDC), PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND | PRF_CHILDREN);
    if (m_pContainer && m_pContainer->m_bPrinting)
        TurnLightForPaper(&dc, area);
    ::SelectObject(dc, old);
    // Much of GDI leaves the alpha bytes at zero, which would make the picture transparent.
    CZynGdiPainter::FillBitmapAlpha(area, bitmap, 255);
    m_image = CZynImage(bitmap, FALSE, TRUE);
}

// --- Colour themes

void CZynWndHostVisualObject::ApplyStateRecord(const StateRecord& record, BOOL redraw)
{
    m_record = record;
    SetDirty(TRUE, redraw);
}

BOOL CZynWndHostVisualObject::SetCurrentState(int state, BOOL redraw)
{
    // Select works on a copy, so a refused state leaves m_record as it was.
    StateRecord record = m_record;
    if (!m_states.Select(state, m_nCurrentState, record, IsEditMode()))
        return FALSE;
    ApplyStateRecord(record);
    CZynBaseVisualObject::SetCurrentState(state);
    m_nCurrentState = state;
    if (redraw)
        Redraw();
    return TRUE;
}

int CZynWndHostVisualObject::AddState(int from)
{
    CZynBaseVisualObject::AddState(from);
    return m_states.Add(from, m_record);
}

BOOL CZynWndHostVisualObject::RemoveState(int state)
{
    // This list decides first; when it refuses, the base class's list isn't touched and both stay
    // equally long.
    if (!m_states.Remove(state, m_nCurrentState))
        return FALSE;
    CZynBaseVisualObject::RemoveState(state);
    if (state < m_nCurrentState)
        --m_nCurrentState;
    return TRUE;
}

void CZynWndHostVisualObject::SaveCurrentState()
{
    CZynBaseVisualObject::SaveCurrentState();
    m_states.Save(m_nCurrentState, m_record);
}

void CZynWndHostVisualObject::SetStatesCount(int count)
{
    CZynBaseVisualObject::SetStatesCount(count);
    m_states.SetCount(count, m_record);
}

CZynBaseVisualObject* CZynWndHostVisualObject::CreateCopy() const
{
    // A derived class without its own CreateCopy gets null, not an object cut down to this class.
    if (GetRuntimeClass() != RUNTIME_CLASS(CZynWndHostVisualObject))
        return nullptr;
    auto* copy = new CZynWndHostVisualObject;
    copy->CopyFrom(*this);
    return copy;
}

void CZynWndHostVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    const auto* host = DYNAMIC_DOWNCAST(CZynWndHostVisualObject, const_cast<CZynBaseVisualObject*>(&other));
    if (!host || host == this)
        return;
    // The window isn't shared. A copy has the class and creates its own window once it has an
    // owner.
    m_pWindowClass = host->m_pWindowClass;
    m_textFormat = host->m_textFormat;
    m_record = host->m_record;
    m_states = host->m_states;
}

// --- Accessibility: the window answers for itself

LONG CZynWndHostVisualObject::GetAccChildCount()
{
    return GetExistingWnd() ? 1 : 0;
}

HRESULT CZynWndHostVisualObject::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    *childObject = nullptr;
    if (child.vt != VT_I4 || child.lVal == CHILDID_SELF || !GetExistingWnd())
        return S_FALSE;
    return AnswerWindow(m_pWnd->m_hWnd, childObject);
}

// Puts one IAccessible question to the window's own accessible object, always about that object
// itself, whichever child the caller was asked for. If there is no such object, the answer isn't
// touched.
template <class Answer>
static HRESULT AskWindow(const CWnd* window, HRESULT (IAccessible::*question)(VARIANT, Answer*), Answer* answer)
{
    IDispatch* found = nullptr;
    if (AnswerWindow(AfxGetSafeHwnd(window), &found) != S_OK)
        return S_FALSE;
    VARIANT self{};
    self.vt = VT_I4;
    self.lVal = CHILDID_SELF;
    // The cast relies on AnswerWindow handing out an IAccessible as its IDispatch base. The
    // reference it gave is released after the question.
    const HRESULT result = (static_cast<IAccessible*>(found)->*question)(self, answer);
    found->Release();
    return result;
}

// Boxes without a label of their own have the name that the object got.
HRESULT CZynWndHostVisualObject::get_accName(VARIANT, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    *name = nullptr;
    // An empty string counts as no name; it is freed before the object's own name takes its place.
    if (AskWindow(GetExistingWnd(), &IAccessible::get_accName, name) == S_OK && ::SysStringLen(*name) > 0)
        return S_OK;
    ::SysFreeString(std::exchange(*name, nullptr));
    *name = ::SysAllocString(m_strName.IsEmpty() ? u"WndHostVisualObject" : LPCTSTR(m_strName));
    return S_OK;
}

HRESULT CZynWndHostVisualObject::get_accRole(VARIANT, VARIANT* role)
{
    return role ? AskWindow(GetExistingWnd(), &IAccessible::get_accRole, role) : E_INVALIDARG;
}

HRESULT CZynWndHostVisualObject::get_accState(VARIANT, VARIANT* state)
{
    return state ? AskWindow(GetExistingWnd(), &IAccessible::get_accState, state) : E_INVALIDARG;
}
