#include "controls/ZynDateTimeListPopup.h"

#include "controls/ZynDateTimeCtrl.h"
#include "core/ZynCommonTools.h"

IMPLEMENT_DYNAMIC(CZynDateTimeListPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynDateTimeListPopup, CZynPopupMenu)
ON_WM_KEYDOWN()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

CZynDateTimeListPopup::CZynDateTimeListPopup(const COleDateTime* value, const CZynDateTimeListParams* newParams,
                                             HFONT font)
    : m_hFont(font)
{
    const CZynDateTimeListParams params = newParams ? *newParams : CZynDateTimeListParams();
    m_List.m_bVisualManagerStyle = params.bThemedLook;
    m_List.m_bKeepRunTimeLocale = params.bKeepRunTimeLocale;
    m_List.m_bTranslate = params.bTranslate;
    if (value)
        m_List.SetValue(*value);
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

void CZynDateTimeListPopup::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_RETURN)
        Accept();
    else if (!m_List.OnKey(character))
        CZynPopupMenu::OnKeyDown(character, repCnt, flags);
}

BOOL CZynDateTimeListPopup::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    return BOOL(m_List.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(flags, zDelta), MAKELPARAM(point.x, point.y)));
}

DATE CZynDateTimeListPopup::RunDateTimeListPopup(CWnd* owner, const COleDateTime* value, int x, int y,
                                                 const CZynDateTimeListParams* params)
{
    m_Result = COleDateTime();
    CWinThread* thread = AfxGetThread();
    if (!thread || !AfxGetSafeHwnd(owner))
        return 0;
    const HWND hwndOwner = owner->m_hWnd;

    CFont fontNormal;
    HFONT font = nullptr;
    const int fontKind = params ? params->fontKind : int(CZynDateTimeListParams::OwnerFont);
    if (params && params->bLargeFont) {
        font = HFONT(CZynCommonTools::GetLargeFont(owner)->GetSafeHandle());
    } else if (fontKind != CZynDateTimeListParams::DefaultFont) {
        font = HFONT(owner->SendMessage(WM_GETFONT));
        LOGFONT lf{};
        if (fontKind == CZynDateTimeListParams::OwnerFontNotBold && ::GetObjectW(font, sizeof lf, &lf) &&
            lf.lfWeight == FW_BOLD) {
            lf.lfWeight = FW_NORMAL;
            fontNormal.CreateFontIndirect(&lf);
            font = HFONT(fontNormal.GetSafeHandle());
        }
    }

    auto* popup = new CZynDateTimeListPopup(value, params, font); // deletes itself
    if (!popup->Create(owner, x, y, nullptr))
        return 0;
    const HWND hwndPopup = popup->m_hWnd;
    // The owner's object may go while its popup is open.
    const auto findPicker = [hwndOwner] {
        return ::IsWindow(hwndOwner) ? DYNAMIC_DOWNCAST(CZynDateTimeCtrl, CWnd::FromHandlePermanent(hwndOwner))
                                     : nullptr;
    };
    if (CZynDateTimeCtrl* picker = findPicker())
        picker->m_hwndListPopup = hwndPopup;

    LONG idle = 0;
    BOOL quit = FALSE;
    while (::IsWindow(hwndPopup)) {
        MSG msg;
        if (!::PeekMessageW(&msg, nullptr, 0, 0, PM_NOREMOVE) && idle >= 0) {
            idle = thread->OnIdle(idle) ? idle + 1 : -1;
            continue;
        }
        if (!::GetMessageW(&msg, nullptr, 0, 0)) {
            ::PostQuitMessage(int(msg.wParam));
            quit = TRUE;
            break;
        }
        if (!::IsWindow(hwndOwner)) {
            ::DestroyWindow(hwndPopup);
            return 0;
        }
        if (!TranslateInput(msg) && !thread->PreTranslateMessage(&msg)) {
            ::TranslateMessage(&msg);
            ::DispatchMessageW(&msg);
        }
        if (thread->IsIdleMessage(&msg))
            idle = 0;
    }
    const DATE result = quit ? 0 : m_Result.m_dt;
    if (CZynDateTimeCtrl* picker = findPicker()) {
        picker->m_hwndListPopup = nullptr;
        picker->OnListClosed();
    }
    return result;
}
