// Keys, mouse and wheel.

#include "controls/ZynEdit.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMouseLeave.h"
#include "core/ZynValueScope.h"

namespace
{

bool IsDown(int nKey)
{
    return GetAsyncKeyState(nKey) < 0;
}

}

BOOL CZynCommonTools::ProcessEditKey(CWnd* pWnd, UINT nKey, BOOL bCanEdit, BOOL* pbChanged)
{
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!IsWindow(hwnd))
        return FALSE;
    // The right Alt key comes with Control where it makes further characters.
    const bool bAlt = IsDown(VK_MENU);
    const bool bControl = IsDown(VK_CONTROL) && !IsDown(VK_RMENU);
    const bool bShift = IsDown(VK_SHIFT) && !bAlt && !bControl;
    const bool bControlOnly = bControl && !bAlt && !IsDown(VK_SHIFT);
    const auto send = [&](UINT nMessage, WPARAM wParam = 0, LPARAM lParam = 0) {
        SendMessageW(hwnd, nMessage, wParam, lParam);
        return TRUE;
    };
    const LRESULT nWants = SendMessageW(hwnd, WM_GETDLGCODE, 0, 0);

    if (bControlOnly) {
        if (nKey == VK_INSERT || nKey == 'C')
            return send(WM_COPY);
        if (nKey == 'A')
            return (nWants & DLGC_HASSETSEL) && send(EM_SETSEL, 0, -1);
    }
    if (bControl || bShift || (nWants & DLGC_WANTARROWS)) {
        const bool bMultiLine = (pWnd->GetStyle() & ES_MULTILINE) != 0;
        if (nKey == VK_END || nKey == VK_HOME || nKey == VK_LEFT || nKey == VK_RIGHT ||
            (bMultiLine && (nKey == VK_UP || nKey == VK_DOWN)))
            return send(WM_KEYDOWN, nKey);
    }
    if (!bCanEdit)
        return FALSE;

    const auto change = [&](UINT nMessage, WPARAM wParam = 0) {
        if (pbChanged)
            *pbChanged = TRUE;
        return send(nMessage, wParam);
    };
    if ((bControlOnly && nKey == 'V') || (bShift && nKey == VK_INSERT))
        return change(WM_PASTE);
    if ((bControlOnly && nKey == 'X') || (bShift && nKey == VK_DELETE))
        return change(WM_CUT);
    if (nKey == VK_DELETE)
        return change(WM_KEYDOWN, nKey);
    if (bControlOnly && nKey == 'Z')
        return change(WM_UNDO);
    return FALSE;
}

void CZynCommonTools::NotifyReleasedCapture(CWnd* pControl)
{
    if (!IsWindow(AfxGetSafeHwnd(pControl)))
        return;
    constexpr UINT ReleasedCapture = UINT(-16); // as the system's controls say it
    NMHDR header{};
    header.hwndFrom = pControl->m_hWnd;
    header.idFrom = UINT_PTR(pControl->GetDlgCtrlID());
    header.code = ReleasedCapture;
    if (HWND hwndParent = GetParent(pControl->m_hWnd))
        SendMessageW(hwndParent, WM_NOTIFY, header.idFrom, LPARAM(&header));
}

BOOL CZynCommonTools::SetupAutoComplete(HWND hwndEdit, BOOL bFoldersOnly, LPCWSTR lpszFolder, int nMode, int)
{
    if (nMode == 2)
        nMode = SystemInfo().m_nAutoComplete;
    if (auto* pEdit = DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(hwndEdit)); pEdit && nMode) {
        pEdit->EnableFileSystemAutoComplete(bFoldersOnly, lpszFolder);
        return TRUE;
    }
    constexpr DWORD ForceOn = 0x10000000, UseTab = 8, FilesAndFolders = 0x10, Folders = 0x20;
    HMODULE hModule = LoadDll(u"shlwapi.dll");
    FARPROC pfn = hModule ? GetProcAddress(hModule, "SHAutoComplete") : nullptr;
    return IsWindow(hwndEdit) && pfn &&
           SUCCEEDED(reinterpret_cast<HRESULT (*)(HWND, DWORD)>(pfn)(
               hwndEdit, ForceOn | UseTab | (bFoldersOnly ? Folders : FilesAndFolders)));
}

BOOL CZynCommonTools::RouteMouseWheel(WPARAM wParam, LPARAM lParam)
{
    // The window that gets the message may ask again.
    static BOOL bRouting = FALSE;
    if (bRouting)
        return TRUE;
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    CWnd* pTarget = CWnd::FromHandlePermanent(WindowFromPoint(ptCursor));
    if (!AfxGetSafeHwnd(pTarget))
        return FALSE;
    CWnd* pFocus = CWnd::GetFocus();
    if (IsWindowClass(pFocus, u"COMBOBOX", u"ComboBoxEx32") && pFocus->SendMessage(CB_GETDROPPEDSTATE))
        pTarget = pFocus;
    else if (IsOfClass(pTarget->GetParent(), "CZynRibbonBar"))
        return FALSE;
    CZynValueScope routing(bRouting, TRUE);
    pTarget->SendMessage(WM_MOUSEWHEEL, wParam, lParam);
    return TRUE;
}

BOOL CZynCommonTools::TrackMouseLeave(CWnd* pWnd, DWORD dwFlags, DWORD dwHoverTime, BOOL bSystem)
{
    TRACKMOUSEEVENT request{sizeof(TRACKMOUSEEVENT), dwFlags, AfxGetSafeHwnd(pWnd), dwHoverTime};
    if (bSystem && SystemInfo().m_bIsWindows10OrLater && SystemInfo().TrackMouseEvent(&request))
        return TRUE;
    return TrackMouseByTimer(&request);
}

BOOL CZynCommonTools::IsDragDistanceExceeded(CPoint point1, CPoint point2)
{
    return std::abs(point1.x - point2.x) > std::max(GetSystemMetrics(SM_CXDRAG), 2) ||
           std::abs(point1.y - point2.y) > std::max(GetSystemMetrics(SM_CYDRAG), 2);
}

BOOL CZynCommonTools::IsPrimaryMouseButtonDown()
{
    return IsDown(GetSystemMetrics(SM_SWAPBUTTON) ? VK_RBUTTON : VK_LBUTTON);
}

int CZynCommonTools::GetWheelScrollAmount(BOOL bLines, int nDefault)
{
    UINT nAmount = 0;
    return SystemParametersInfoW(bLines ? SPI_GETWHEELSCROLLLINES : SPI_GETWHEELSCROLLCHARS, 0, &nAmount, 0)
               ? int(nAmount)
               : nDefault;
}

int CZynCommonTools::NormalizeWheelDelta(int nDelta, BOOL bNotches)
{
    if (std::abs(nDelta) < WHEEL_DELTA)
        nDelta = nDelta < 0 ? -WHEEL_DELTA : WHEEL_DELTA;
    return bNotches ? nDelta / WHEEL_DELTA : nDelta;
}

double CZynCommonTools::NormalizeWheelDelta(double dDelta, BOOL bNotches)
{
    if (std::abs(dDelta) < WHEEL_DELTA)
        dDelta = dDelta < 0 ? -WHEEL_DELTA : WHEEL_DELTA;
    return bNotches ? dDelta / WHEEL_DELTA : dDelta;
}

float CZynCommonTools::NormalizeWheelDelta(float fDelta, BOOL bNotches)
{
    return float(NormalizeWheelDelta(double(fDelta), bNotches));
}
