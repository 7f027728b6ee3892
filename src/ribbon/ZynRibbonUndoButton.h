#pragma once
// Drops a list of the last actions; the user points at how many are to be undone.

#include "ribbon/ZynRibbonPaletteButton.h"

class CZynRibbonUndoLabel;

class CZynRibbonUndoButton : public CZynRibbonPaletteButton
{
    DECLARE_DYNCREATE(CZynRibbonUndoButton)

public:
    // The texts below the list, with "%d" in the last one; null: the library's, which know ID_EDIT_REDO.
    explicit CZynRibbonUndoButton(UINT id = 0, LPCTSTR text = nullptr, int smallImage = -1, int largeImage = -1,
                                  LPCTSTR cancel = nullptr, LPCTSTR one = nullptr, LPCTSTR many = nullptr,
                                  int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void SetTexts(LPCTSTR cancel, LPCTSTR one, LPCTSTR many); // the same, for a button that a description has made
    void AddAction(LPCTSTR label);                            // the most recent first
    void RemoveAllActions();
    int GetActionCount() const { return m_nHotCount > 0 ? m_nHotCount : 1; } // that the user chose, for the handler

    void SetTextItems(BOOL, BOOL) override {}
    CString GetIconAccName(const CZynRibbonPaletteIcon* icon) const override;
    CString GetIconToolTip(const CZynRibbonPaletteIcon*) const override { return CString(); }
    CSize GetIconSize() override { return m_sizeAction; }
    BOOL HasMenu() const override { return TRUE; }
    void OnDrawPaletteIcon(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text) override;
    BOOL OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar) override;
    BOOL ShowPopupMenu() override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    LRESULT NotifyHighlightListItem(int index) override;
    void OnClick(CPoint point) override;
    BOOL SendCommand(BOOL post) override;
    void OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler) override;
    void OnFontChanged() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void UpdateShortcutText() override;

private:
    struct Text {
        CString text;
        BOOL own = FALSE; // else it follows the language
    };

    void LoadTexts();
    CString GetCountText(int count) const;
    void SetHotCount(int count);
    void AddLabel();

    Text m_cancel, m_one, m_many;
    int m_nHotCount = -1;   // actions under the mouse, and above it
    BOOL m_bChosen = FALSE; // the command with that count is on its way, or was
    CStringArray m_arActions;
    CSize m_sizeAction = CSize(0, 0); // 0 x 0: to be measured
};

// The line below the list.
class CZynRibbonUndoLabel : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonUndoLabel)

public:
    BOOL IsTabStop() const override { return FALSE; }
    BOOL HasMenu() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    void OnDraw(CDC* dc) override;
};
