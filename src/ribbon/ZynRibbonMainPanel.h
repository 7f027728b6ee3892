#pragma once
#include "ribbon/ZynRibbonPanel.h"

class CZynRibbonMainButton;
class CZynRibbonSearchBox;

// The application menu: commands on the left, as a rule the recent files beside them, buttons and a search box below.
// While something is searched for, what was found stands in place of the commands.
class CZynRibbonMainPanel : public CZynRibbonPanel
{
    DECLARE_DYNCREATE(CZynRibbonMainPanel)

public:
    CZynRibbonMainPanel() { m_bMenuMode = TRUE; }

    // --- Elements: commands, then the one on the right, the bottom row, and what was found
    BOOL Add(CZynBaseRibbonElement* element) override;
    BOOL AddSeparator(BOOL visible = TRUE) override;
    void AddToBottom(CZynBaseRibbonElement* element);
    int AddToRight(CZynBaseRibbonElement* element, int width); // in place of the one before; its width
    void AddRecentFilesList(LPCTSTR label, int width = 300, BOOL showPins = FALSE);
    // With refresh, only what can be used now is found.
    void EnableCommandSearch(BOOL enable, LPCTSTR prompt = nullptr, LPCTSTR keys = nullptr, int width = 0,
                             BOOL refresh = FALSE);
    virtual int GetMenuElementCount() const; // its commands
    virtual int GetRightAreaExtraHeight() const { return 0; }
    CZynBaseRibbonElement* GetRightElement() const { return m_pRight; }

    void OnSearchTextChanged(const CString& text);
    BOOL OnSearchKey(UINT key);
    BOOL IsSearching() const { return m_bSearching; }

    const CRect& GetCommandColumn() const { return m_rectCommands; }
    CRect GetMenuElementsRect() const; // with what stands beside them; for themes
    void DrawMainButton(CDC* dc, CWnd* window);

    // --- As a panel
    BOOL IsMainPanel() const override { return TRUE; }
    BOOL UsesMainPanelLook() const override { return TRUE; }
    void CopyFrom(const CZynRibbonPanel& other) override;
    void RemoveAll() override;
    BOOL GetPreferredMenuLocation(CRect& rect) override;
    void RecalcWidths(CDC* dc, int height) override;
    void LayOutElements(CDC* dc, const CRect& rect) override;
    void DoPaint(CDC* dc) override;
    void OnDrawExtras(CDC* dc, CZynRibbonPanelMenuBar* menuBar) override;
    CZynBaseRibbonElement* MouseButtonDown(CPoint point) override;

    // Set each time it opens
    CZynRibbonMainButton* m_pOpener = nullptr; // drawn over its corner, unless it is a tab
    int m_nTopOffset = 0;

protected:
    int GetFirstLaidOut() const;
    int PlaceCommands(CDC* dc, const CRect& rect, int top);
    void LineUpTexts();
    void AlignCommands(int width);
    int PlaceBottomRow(CDC* dc, const CRect& rect, int top);
    int PlaceSearchBox(CDC* dc, int top);
    void RemoveResults();
    void AddResults(const CString& text);

    CRect m_rectCommands = CRect(0, 0, 0, 0);
    int m_nPanelWidth = 0;
    int m_nTotalHeight = 0; // with what is scrolled away
    int m_nBottomCount = 0;
    int m_nResultCount = 0;
    BOOL m_bSearching = FALSE;
    BOOL m_bMeasuring = FALSE;              // nothing is shown yet
    CRect m_rectCorner = CRect(0, 0, 0, 0); // between two scroll bars

private:
    CZynBaseRibbonElement* m_pRight = nullptr;   // one of the elements
    CZynRibbonSearchBox* m_pSearchBox = nullptr; // likewise, of the bottom row
    int m_nRightWidth = 0;
    BOOL m_bRefreshResults = FALSE;
    BOOL m_bKeepSize = FALSE; // while the results change
};
