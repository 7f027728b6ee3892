#include "dialogs/ZynMessageLightBox.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynPaintDC.h"

IMPLEMENT_DYNAMIC(CZynMessageLightBox, CZynLightBoxDialog)

BEGIN_MESSAGE_MAP(CZynMessageLightBox, CZynLightBoxDialog)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_MESSAGE(DM_GETDEFID, &CZynMessageLightBox::OnGetDefaultId)
ON_MESSAGE(DM_SETDEFID, &CZynMessageLightBox::OnSetDefaultId)
ON_MESSAGE(WM_DPICHANGED, &CZynMessageLightBox::OnDpiChangedMessage)
ON_REGISTERED_MESSAGE(ZYLM_ENABLE_TEMP_DISABLED_BTN, &CZynMessageLightBox::OnCountdownEnd)
END_MESSAGE_MAP()

CZynMessageLightBox::CZynMessageLightBox(const ZYN_MSGBOXPARAMS& params, const LIGHTBOXPARAMS* lightBoxParams)
    : CZynLightBoxDialog(0, CWnd::FromHandle(params.hwndOwner), lightBoxParams), CZynMessageBoxImpl(this, &params)
{
    m_bCancelCapture = TRUE;
    Initialize();
}

// In a small window the text is as wide as that.
CRect CZynMessageLightBox::GetWorkArea(int& allowedWidth)
{
    const CRect area = CZynMessageBoxImpl::GetWorkArea(allowedWidth);
    CRect frame(0, 0, 0, 0);
    if (CWnd* frameWnd = AfxGetMainWnd())
        frameWnd->GetWindowRect(frame);
    if (frame.IsRectEmpty() || (frame.Width() >= area.Width() / 3 && frame.Height() >= area.Height() / 3))
        return area;
    allowedWidth = frame.Width() - CZynCommonTools::ScaleByDpi(20, this);
    return frame;
}

BOOL CZynMessageLightBox::OnInitDialog()
{
    ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    InitDialog();
    CZynLightBoxDialog::OnInitDialog();
    FinishInit();
    return FALSE;
}

BOOL CZynMessageLightBox::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (HIWORD(wParam) != BN_CLICKED)
        return CZynLightBoxDialog::OnCommand(wParam, lParam);
    if (IsIdle())
        OnButton(LOWORD(wParam));
    return TRUE;
}

void CZynMessageLightBox::OnCancel()
{
    if (IsIdle())
        OnButton(IDCANCEL);
}

BOOL CZynMessageLightBox::PreTranslateMessage(MSG* msg)
{
    return (IsIdle() && TranslateKey(msg)) || CZynLightBoxDialog::PreTranslateMessage(msg);
}

void CZynMessageLightBox::OnPaint()
{
    CZynPaintDC dc(this);
    Paint(&dc);
}

BOOL CZynMessageLightBox::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    EraseBackground(dc);
    return TRUE;
}

HBRUSH CZynMessageLightBox::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    const HBRUSH brush = CZynLightBoxDialog::OnCtlColor(dc, window, ctlColor);
    return ctlColor == CTLCOLOR_STATIC ? ColorText(dc, window) : brush;
}

LRESULT CZynMessageLightBox::OnDpiChangedMessage(WPARAM wParam, LPARAM)
{
    const LRESULT result = Default();
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2())
        OnDpiChanged(HIWORD(wParam));
    return result;
}
