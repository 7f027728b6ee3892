#include "dialogs/ZynColorDialog.h"

#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynColorDialog, CColorDialog)

BEGIN_MESSAGE_MAP(CZynColorDialog, CColorDialog)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

CZynColorDialog::CZynColorDialog(COLORREF color, CWnd* parent)
    : CColorDialog(color, CC_FULLOPEN | CC_ANYCOLOR, parent), m_Support(this)
{
    m_Support.SetThemedLook(SystemInfo().m_bThemedDialogs, SystemInfo().m_bThemedDialogs);
}

LRESULT CZynColorDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        return CColorDialog::WindowProc(message, wParam, lParam);
    });
}

BOOL CZynColorDialog::PreTranslateMessage(MSG* msg)
{
    return m_Support.PreTranslateMessage(msg) || CColorDialog::PreTranslateMessage(msg);
}

int CZynColorDialog::OnCreate(LPCREATESTRUCT createStruct)
{
    return CColorDialog::OnCreate(createStruct) == -1 ? -1 : m_Support.OnCreate();
}

BOOL CZynColorDialog::OnInitDialog()
{
    const BOOL result = CColorDialog::OnInitDialog();
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE, m_Support.IsThemedCaption());
    m_Support.FinishInit();
    return result;
}

BOOL CZynColorDialog::OnEraseBkgnd(CDC* dc)
{
    if (!m_Support.IsThemedLook())
        return CColorDialog::OnEraseBkgnd(dc);
    CRect client;
    GetClientRect(client);
    return CZynVisualManager::GetInstance()->FillDialogBackground(dc, this, client);
}

HBRUSH CZynColorDialog::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    const HBRUSH brush = m_Support.IsThemedLook() ? m_Support.OnCtlColor(dc, window, ctlColor) : nullptr;
    return brush ? brush : CColorDialog::OnCtlColor(dc, window, ctlColor);
}
