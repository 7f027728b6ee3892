#pragma once
#include "ribbon/ZynRibbonPanel.h"

class CZynRibbonMainButton;

// The application menu: commands on the left, as a rule the recent files beside them, buttons and a search box below.
class CZynRibbonMainPanel : public CZynRibbonPanel
{
    DECLARE_DYNCREATE(CZynRibbonMainPanel)

public:
    BOOL IsMainPanel() const override { return TRUE; }
    BOOL UsesMainPanelLook() const override { return TRUE; }

    void AddToBottom(CZynBaseRibbonElement* element) { Add(element); }
    int AddToRight(CZynBaseRibbonElement* element, int width); // its width
    void AddRecentFilesList(LPCTSTR label, int width = 300, BOOL showPins = FALSE) {}
    void EnableCommandSearch(BOOL enable, LPCTSTR prompt = nullptr, LPCTSTR keys = nullptr, int width = 0,
                             BOOL refresh = FALSE)
    {
    }
    void OnSearchTextChanged(const CString& text) {}
    BOOL OnSearchKey(UINT key) { return FALSE; }
    CRect GetMenuElementsRect() const { return m_rect; } // for themes

    // Set each time it opens
    CZynRibbonMainButton* m_pOpener = nullptr;
    int m_nTopOffset = 0;
};
