#include "controls/ZynDateTimeListPopup.h"

#include "controls/ZynDateTimeCtrl.h"
#include "core/ZynCommonTools.h"

IMPLEMENT_DYNAMIC(CZynDateTimeListPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynDateTimeListPopup, CZynPopupMenu)
ON_WM_KEYDOWN()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

CZynDateTimeListPopup::CZynDateTimeListPopup(const COleDateTime* pValue, const CZynDateTimeListParams* pParams,
                                             HFONT hFont)
    : m_hFont(hFont)
{
    const CZynDateTimeListParams params = pParams ? *pParams : CZynDateTimeListParams();
    m_List.m_bVisualManagerStyle = params.bThemedLook;
    m_List.m_bKeepRunTimeLocale = params.bKeepRunTimeLocale;
    m_List.m_bTranslate = params.bTranslate;
    if (pValue)
        m_List.SetValue(*pValue);
    m_List.SetPages(params.nPages, FALSE, params.bTimePage ? CZynDateTimeList::TimePage : CZynDateTimeList::DatePage);
    m_List.SetMonthFormat(params.nMonthFormat, FALSE);
    m_List.SetDateOrder(params.nDateOrder, FALSE);
    m_List.Set12HourClock(params.n12HourClock, FALSE);
    m_List.SetWholeDateColumn(params.bWholeDateColumn, FALSE);
    m_List.SetWholeTimeColumn(params.bWholeTimeColumn, FALSE);
    m_List.SetYearRange(params.nFirstYear, params.nLastYear);
    m_List.m_strOk = params.strOk;
    m_List.m_strCancel = params.strCancel;
    m_List.m_strToday = params.strToday;
    m_List.m_bShowToday = params.bShowToday;
    if (params.bShowToday)
        m_List.m_nTodayKey = CString(CZynCommonTools::GetMnemonicChar(params.strToday), 1).MakeUpper()[0];
}

BOOL CZynDateTimeListPopup::InitMenuBar()
{
    if (m_hFont)
        m_List.SendMessage(WM_SETFONT, WPARAM(m_hFont), FALSE);
    return CZynPopupMenu::InitMenuBar();
}

void CZynDateTimeListPopup::Accept()
{
    m_List.AcceptValue();
    SendMessage(WM_CLOSE);
}

void CZynDateTimeListPopup::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_RETURN)
        Accept();
    else if (!m_List.OnKey(nChar))
        CZynPopupMenu::OnKeyDown(nChar, nRepCnt, nFlags);
}

BOOL CZynDateTimeListPopup::OnMouseWheel(UINT nFlags, short zDelta, CPoint point)
{
    return BOOL(m_List.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(nFlags, zDelta), MAKELPARAM(point.x, point.y)));
}

DATE CZynDateTimeListPopup::RunDateTimeListPopup(CWnd* pOwner, const COleDateTime* pValue, int x, int y,
                                                 const CZynDateTimeListParams* pParams)
{
    m_Result = COleDateTime();
    CWinThread* pThread = AfxGetThread();
    if (!pThread || !AfxGetSafeHwnd(pOwner))
        return 0;
    const HWND hwndOwner = pOwner->m_hWnd;

    CFont fontNormal;
    HFONT hFont = nullptr;
    const int fontKind = pParams ? pParams->fontKind : int(CZynDateTimeListParams::OwnerFont);
    if (pParams && pParams->bLargeFont) {
        hFont = HFONT(CZynCommonTools::GetLargeFont(pOwner)->GetSafeHandle());
    } else if (fontKind != CZynDateTimeListParams::DefaultFont) {
        hFont = HFONT(pOwner->SendMessage(WM_GETFONT));
        LOGFONT lf{};
        if (fontKind == CZynDateTimeListParams::OwnerFontNotBold && ::GetObjectW(hFont, sizeof lf, &lf) &&
            lf.lfWeight == FW_BOLD) {
            lf.lfWeight = FW_NORMAL;
            fontNormal.CreateFontIndirect(&lf);
            hFont = HFONT(fontNormal.GetSafeHandle());
        }
    }

    auto* pPopup = new CZynDateTimeListPopup(pValue, pParams, hFont); // deletes itself
    if (!pPopup->Create(pOwner, x, y, nullptr))
        return 0;
    const HWND hwndPopup = pPopup->m_hWnd;
    // The owner's object may go while its popup is open.
    const auto findPicker = [hwndOwner] {
        return ::IsWindow(hwndOwner) ? DYNAMIC_DOWNCAST(CZynDateTimeCtrl, CWnd::FromHandlePermanent(hwndOwner))
                                     : nullptr;
    };
    if (CZynDateTimeCtrl* pPicker = findPicker())
        pPicker->m_hwndListPopup = hwndPopup;

    LONG nIdle = 0;
    BOOL bQuit = FALSE;
    while (::IsWindow(hwndPopup)) {
        MSG msg;
        if (!::PeekMessageW(&msg, nullptr, 0, 0, PM_NOREMOVE) && nIdle >= 0) {
            nIdle = pThread->OnIdle(nIdle) ? nIdle + 1 : -1;
            continue;
        }
        if (!::GetMessageW(&msg, nullptr, 0, 0)) {
            ::PostQuitMessage(int(msg.wParam));
            bQuit = TRUE;
            break;
        }
        if (!::IsWindow(hwndOwner)) {
            ::DestroyWindow(hwndPopup);
            return 0;
        }
        if (!TranslateInput(msg) && !pThread->PreTranslateMessage(&msg)) {
            ::TranslateMessage(&msg);
            ::DispatchMessageW(&msg);
        }
        if (pThread->IsIdleMessage(&msg))
            nIdle = 0;
    }
    const DATE result = bQuit ? 0 : m_Result.m_dt;
    if (CZynDateTimeCtrl* pPicker = findPicker()) {
        pPicker->m_hwndListPopup = nullptr;
        pPicker->OnListClosed();
    }
    return result;
}
