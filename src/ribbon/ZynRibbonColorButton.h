#pragma once
// Shows the colour that its command applies, and drops a gallery of others.

#include <vector>

#include "ribbon/ZynRibbonPaletteButton.h"

class CZynRibbonColorButton : public CZynRibbonPaletteButton
{
    DECLARE_DYNCREATE(CZynRibbonColorButton)

public:
    // NoColor is the automatic colour.
    explicit CZynRibbonColorButton(UINT id = 0, LPCTSTR text = nullptr, BOOL simpleLook = FALSE, int smallImage = -1,
                                   int largeImage = -1, COLORREF color = NoColor);

    // --- The colour, of all buttons of the command. None of these sends it.
    void SetColor(COLORREF color);
    COLORREF GetColor() const { return m_clrColor; }
    COLORREF GetAutomaticColor() const { return m_clrAutomatic; }
    COLORREF GetColorByIndex(int index) const;                        // of a cell; -1 beside them
    COLORREF GetHighlightedColor() const { return m_clrHighlighted; } // of the cell under the mouse

    // --- What it drops
    void SetPalette(CPalette* palette); // null: the system's default colours
    // For groups of one's own, Clear and AddGroup come first, and LockGroups follows.
    void SetColors(const std::vector<COLORREF>& colors);
    void SetColorBoxSize(CSize size);
    void EnableAutomaticButton(LPCTSTR label, COLORREF color, BOOL enable = TRUE, LPCTSTR toolTip = nullptr,
                               BOOL onTop = TRUE, BOOL border = FALSE);
    void EnableOtherButton(LPCTSTR label, LPCTSTR toolTip = nullptr); // opens the colour dialog; null: none
    // A group of those that the document uses already. The frame is asked for them each time:
    // ZYLTOOLBAR__GETDOCUMENTCOLORS with the command, and a CList<COLORREF, COLORREF>* to fill.
    void SetDocumentColors(LPCTSTR caption) { m_strDocumentColors = caption; }
    void SetCompareColor(COLORREF color)
    {
        m_clrCompare = color;
    } // whose cell is the selected one, in place of its own
    // Blocks of shades, whose cells touch each other: the first cell in the low word, the last in the high one.
    void SetShadeRanges(const CArray<DWORD, DWORD>& ranges);
    void LockGroups() { m_bFixedGroups = TRUE; } // the groups and colours stay as they were added

    virtual BOOL OnDrawColorBox(CDC* dc, CRect rect, COLORREF color, BOOL hot, BOOL selected, BOOL noTop, BOOL noBottom)
    {
        return FALSE;
    }
    // 0: cancelled, 1: chosen, 2: ask with the dialog
    virtual int GetColorFromUser(COLORREF initial, COLORREF& color, CWnd* parent) { return 2; }
    void DrawAutomaticBox(CDC* dc, CRect rect);

    void Clear() override;
    void SetTextItems(BOOL, BOOL) override {}
    BOOL HasMenu() const override { return TRUE; }
    BOOL IsSmallIconsForced() const override { return TRUE; }
    int GetMenuGroupGap() const override { return 2; }
    void SetSimplifiedMode(BOOL on) override;
    LRESULT NotifyHighlightListItem(int index) override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    void OnClickPaletteIcon(CZynRibbonPaletteIcon* icon) override;
    BOOL OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar) override;
    CString GetIconToolTip(const CZynRibbonPaletteIcon* icon) const override;
    void OnDrawPaletteIcon(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text) override;
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    BOOL ShowPopupMenu() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;

private:
    static constexpr COLORREF OwnColor = UnsetColor; // m_clrCompare: the button's

    void UpdateCellSize();
    void AddMenuButtons();
    int AddDocumentColors(); // how many
    void DrawBox(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, COLORREF color, BOOL top, BOOL bottom, BOOL hot,
                 BOOL selected);
    void ChooseOther(CWnd* parent);

    COLORREF m_clrColor;
    COLORREF m_clrCompare = OwnColor;
    COLORREF m_clrHighlighted = NoColor;
    COLORREF m_clrAutomatic = 0;
    std::vector<COLORREF> m_colors;
    std::vector<COLORREF> m_documentColors;
    BOOL m_bAutomatic = FALSE;
    BOOL m_bAutomaticOnTop = TRUE;
    BOOL m_bAutomaticBorder = FALSE;
    BOOL m_bOther = FALSE;
    BOOL m_bFixedGroups = FALSE;
    BOOL m_bSimpleLook;
    CString m_strAutomatic, m_strAutomaticToolTip;
    CString m_strOther, m_strOtherToolTip;
    CString m_strDocumentColors; // empty: no such group
    CSize m_sizeBox = CSize(22, 22);
    CArray<DWORD, DWORD> m_shadeRanges;
    int m_nSavedColumns = -1;
};

// "Automatic" or "Other colours" beside the cells.
class CZynRibbonColorMenuButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonColorMenuButton)

public:
    enum Kind { None, Automatic, Other };

    explicit CZynRibbonColorMenuButton(CZynRibbonColorButton* owner = nullptr, int kind = None, LPCTSTR text = nullptr,
                                       LPCTSTR toolTip = nullptr);

    int GetKind() const { return m_nKind; }
    BOOL CanBeSmall() override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    BOOL WantsPlainFill() const override { return m_nKind != None; }
    void OnDraw(CDC* dc) override;
    void OnUpdateCmdUI(CZynRibbonCmdUI*, CCmdTarget*, BOOL) override {}
    void CopyFrom(const CZynBaseRibbonElement& other) override;

private:
    WeakRef<CZynRibbonColorButton> m_owner;
    int m_nKind;
    CZynImageStrip m_picture; // of "Other"
};
