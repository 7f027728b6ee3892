// A container from its description, and the other way round.

#include "core/ZynValueScope.h"
#include "description/ZynVisualContainerXMLBuilder.h"
#include "description/ZynVisualContainerXMLCollector.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"
#include "visual/ZynVisualContainerLayout.h"

BOOL CZynVisualContainer::LoadFromResource(LPCTSTR name, HINSTANCE module)
{
    CZynVisualContainerXML description;
    return CZynVisualContainerXMLLoader(description).ReadFromResource(name, nullptr, module) && ApplyXML(description);
}

BOOL CZynVisualContainer::LoadFromResourceId(UINT id, HINSTANCE module)
{
    return LoadFromResource(MAKEINTRESOURCEW(id), module);
}

BOOL CZynVisualContainer::LoadFromFile(LPCTSTR path)
{
    CZynVisualContainerXML description;
    return CZynVisualContainerXMLLoader(description).ReadFromFile(path) && ApplyXML(description);
}

BOOL CZynVisualContainer::LoadFromBuffer(LPCTSTR text)
{
    CZynVisualContainerXML description;
    return CZynVisualContainerXMLLoader(description).ReadFromBuffer(text) && ApplyXML(description);
}

BOOL CZynVisualContainer::SaveToXML(LPCTSTR path)
{
    UpdateCurrentColorTheme();
    CZynVisualContainerXML description;
    CZynVisualContainerXMLCollector(description, m_nXmlSaveOptions).Collect(this);
    return CZynVisualContainerXMLWriter(description).SaveToFile(path);
}

BOOL CZynVisualContainer::SaveToBuffer(CString& text)
{
    UpdateCurrentColorTheme();
    CZynVisualContainerXML description;
    CZynVisualContainerXMLCollector(description, m_nXmlSaveOptions).Collect(this);
    text.Empty();
    description.ToTag(text);
    return TRUE;
}

BOOL CZynVisualContainer::ApplyXML(CZynVisualContainerXML& description)
{
    const UINT dpi = m_nDpi;
    const auto changeDpi = [this](UINT newDpi) {
        if (newDpi == m_nDpi)
            return;
        OnChangeDPI(newDpi);
        m_nDpi = newDpi;
    };
    {
        CZynValueScope loading(m_bLoading, TRUE);
        changeDpi(description.m_container.m_nDpi); // what is there already
        CZynVisualContainerXMLBuilder(description).BuildContainer(this);
        m_cache.Destroy();
        if (const double factor = double(dpi) / m_nDpi; factor != 1 && !description.m_container.m_rect.IsRectEmpty())
            m_rect = {m_rect.left * factor, m_rect.right * factor, m_rect.top * factor, m_rect.bottom * factor};
        changeDpi(dpi);
        if (m_pLayout) {
            const CZynSize size = m_rect.Size().IsEmpty() ? GetObjectsBounds(FALSE).Size() : m_rect.Size();
            m_pLayout->SetMinSize(CSize(int(size.cx), int(size.cy)));
        }
    }
    if (auto* control = DYNAMIC_DOWNCAST(CZynVisualContainerCtrl, m_pOwnerWnd); AfxGetSafeHwnd(control)) {
        CRect client; // what is on the screen stays as large as it is
        control->GetClientRect(client);
        if (!client.IsRectEmpty())
            control->SetObjectRect(client, FALSE);
    }
    SetDirty(TRUE);
    RecalcLayout();
    Redraw();
    return TRUE;
}
