#pragma once
#include "bars/toolbars/ZynToolbarMenuButton.h"

// The last button of a toolbar. Its menu holds the buttons that found no room, and the bar's customization.
class CCustomizeButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CCustomizeButton)

public:
    explicit CCustomizeButton(int command = 0, const CString& text = CString());

    BOOL HasCustomizeCommand() const { return m_nCommand > 0; }
    // Runs the command of a button that has no room; FALSE: it is none of them.
    virtual BOOL InvokeHiddenCommand(UINT command);

    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parent = nullptr) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    BOOL TakesMenuCommand(UINT command) override { return InvokeHiddenCommand(command); }
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnChangeParentWnd(CWnd* parent) override;
    BOOL CanBeDragged() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    void LoadDefaultText() override;
    void WriteXML(CZynXmlDocument&, CZynXmlElement&, LPCTSTR) override {}

    int m_nCommand; // opens the customization; 0 or -1: none
    CString m_strCommandText;
    BOOL m_bNotShown = FALSE;
    BOOL m_bRightAlign = TRUE;
    BOOL m_bDrawn = FALSE; // set by a theme that has drawn the whole button, with its glyphs
    CObList m_lstHidden;   // the buttons without room, which stay the bar's

private:
    void AddHiddenButtons(CZynPopupMenu& menu) const;
    void AddToolbarMenus(CZynPopupMenu& menu) const;
    BOOL HasModernLook() const;
    CSize GetGlyphSize() const;

    CZynToolBar* m_pToolBar = nullptr;
};
