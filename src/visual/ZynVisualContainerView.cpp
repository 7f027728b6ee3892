/*
 * Fills a view with a control whose visual container is loaded from a resource, and sends its
 * content back to the origin when the top-level frame is maximized or restored. CreateControl gets
 * the control, makes its window if needed and then loads the container; derived views can replace
 * the making and the loading.
 */
#include "visual/ZynVisualContainerView.h"

#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

IMPLEMENT_DYNCREATE(CZynVisualContainerView, CZynControlView)

BEGIN_MESSAGE_MAP(CZynVisualContainerView, CZynControlView)
ON_WM_WINDOWPOSCHANGED()
END_MESSAGE_MAP()

CZynVisualContainerCtrl* CZynVisualContainerView::CreateContainerCtrl()
{
    return new CZynVisualContainerCtrl;
}

BOOL CZynVisualContainerView::LoadContainer(CZynVisualContainer* container, UINT resourceId)
{
    // An id of 0 loads nothing; CreateControl goes on whatever the result.
    return resourceId && container->LoadFromResourceId(resourceId);
}

CZynVisualContainer* CZynVisualContainerView::GetVisualContainer() const
{
    auto* control = DYNAMIC_DOWNCAST(CZynVisualContainerCtrl, GetControl());
    return control ? control->GetVisualContainer() : nullptr;
}

CWnd* CZynVisualContainerView::CreateControl(UINT id)
{
    // Noted now, so that the first change of position isn't taken for a change of zoom.
    m_bFrameZoomed = IsFrameZoomed();
    CZynVisualContainerCtrl* control = CreateContainerCtrl();
    CZynVisualContainer* container = control ? control->GetVisualContainer() : nullptr;
    // A derived view may return a control that has its window already.
    if (!container || (!control->m_hWnd && !control->CreateCtrl(CRect(0, 0, 0, 0), this, id))) {
        delete control;
        return nullptr;
    }
    container->m_splitBoxes.AttachToPane(this);
    LoadContainer(container, m_nResourceId);
    // After loading, so that this has the last word over the description.
    if (m_bVisualManagerColors)
        container->EnableVisualManagerColors(TRUE, TRUE, TRUE);
    return control;
}

void CZynVisualContainerView::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (auto* control = DYNAMIC_DOWNCAST(CZynVisualContainerCtrl, GetControl())) {
        control->m_bPrintAsBitmap = info->m_bPreview;
        control->DoPrint(dc, info);
    }
}

BOOL CZynVisualContainerView::IsFrameZoomed() const
{
    const CWnd* frame = GetTopLevelParent();
    return frame && frame->IsZoomed();
}

// A maximized frame shows the content from its beginning, and so does one that is restored.
void CZynVisualContainerView::OnWindowPosChanged(WINDOWPOS* pos)
{
    CZynControlView::OnWindowPosChanged(pos);
    if (IsFrameZoomed() == m_bFrameZoomed)
        return;
    // Flipped before scrolling, so that a nested position message doesn't scroll again.
    m_bFrameZoomed = !m_bFrameZoomed;
    if (CZynVisualContainer* container = GetVisualContainer())
        container->ScrollTo({}, TRUE);
}
