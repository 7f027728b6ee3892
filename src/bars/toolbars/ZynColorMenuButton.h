#pragma once
#include <vector>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "drawing/NoColor.h"

extern const UINT ZYLTOOLBAR__GETDOCUMENTCOLORS;

// Applies a colour, which it shows under its image, and drops a palette to choose another one. All buttons of the
// command show the same colour. The frame gets the command whenever one is chosen.
class CZynColorMenuButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynColorMenuButton)

public:
    CZynColorMenuButton() = default;
    CZynColorMenuButton(UINT id, LPCTSTR text, int image = NoImage);

    virtual void SetColor(COLORREF clr, BOOL notify = TRUE);           // -1: automatic; with notify all others follow
    virtual int OpenColorDialog(COLORREF initialColor, COLORREF& clr); // IDOK, or 0
    // TRUE: it has drawn the strip under the image.
    virtual BOOL OnDrawColorStrip(CDC* dc, CRect rect, COLORREF clr, BOOL automatic) { return FALSE; }

    COLORREF GetColor() const { return m_clr; }
    COLORREF GetAutomaticColor() const { return m_clrAutomatic; }
    static COLORREF GetColorOfCommand(UINT id);           // the one chosen last; -1: none
    static void SetColorOfCommand(UINT id, COLORREF clr); // for all its buttons and bars

    void EnableAutomaticButton(LPCTSTR label, COLORREF automaticColor, BOOL enable = TRUE);
    void EnableOtherButton(LPCTSTR label, BOOL enable = TRUE);
    // The frame is asked for them whenever the palette opens: ZYLTOOLBAR__GETDOCUMENTCOLORS with the command, and a
    // CList<COLORREF, COLORREF>* to fill.
    void EnableDocumentColors(LPCTSTR label, BOOL enable = TRUE);
    void SetColumnsNumber(int columns) { m_nColumns = columns; } // -1: as many as rows, about
    void SetColors(const std::vector<COLORREF>& colors);         // none: the usual ones
    void SetNamedColors();

    void Serialize(CArchive& archive) override;
    COleVariant GetValue() const override { return COleVariant(LONG(m_clr)); }
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnChangeParentWnd(CWnd* parent) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    BOOL HasBadge() const override { return FALSE; }
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override;
    void SaveToXML(CZynXmlElement& element) override;
    void SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    void LoadChildFromXML(const CZynXmlElement& child) override;

private:
    enum ColorSet { DefaultColors, OwnColors, NamedColors };

    CRect GetStripRect(CDC* dc, const CRect& rect, CSize imageSize, BOOL horz) const;

    COLORREF m_clr = NoColor;
    COLORREF m_clrAutomatic = 0;
    std::vector<COLORREF> m_colors;
    int m_nColumns = -1;
    int m_nRowsDockedHorz = -1; // kept for the streams that have them
    int m_nColumnsDockedVert = -1;
    BOOL m_bAutomatic = FALSE;
    BOOL m_bOther = FALSE;
    BOOL m_bDocumentColors = FALSE;
    CString m_strAutomatic;
    CString m_strOther;
    CString m_strDocumentColors;
    BOOL m_bSimpleDialog = FALSE;
    int m_nColorSet = DefaultColors;
};
