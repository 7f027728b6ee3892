// Neutral answers of the editor's drawing, syntax data, markers, outlining, links, completion, search, printing, menus
// and tooltips, so that it works before they do. They are weak: the real function, in a source of its own, replaces the
// one here, which then goes.

#include "editor/ZynEditCtrl.h"

#define PENDING __attribute__((weak))

// --- Fonts and margins
PENDING void CZynEditCtrl::SetEditorFont(BOOL, int) {}
PENDING void CZynEditCtrl::OnScaleChanged(double) {}
PENDING BOOL CZynEditCtrl::CreateLinkFont()
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::CreateScaledFonts()
{
    return FALSE;
}
PENDING void CZynEditCtrl::DeleteFonts() {}
PENDING void CZynEditCtrl::ResetCachedColor() {}
PENDING BOOL CZynEditCtrl::RecalcMarginWidth(CDC*)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::RecalcLineNumberWidth()
{
    return FALSE;
}
PENDING int CZynEditCtrl::GetLineNumberWidth() const
{
    return m_nLineNumberWidth;
}
PENDING int CZynEditCtrl::GetLeftMarginsWidth() const
{
    return 0;
}

// --- Drawing
PENDING void CZynEditCtrl::OnDraw(CDC*, LPCRECT) {}
PENDING BOOL CZynEditCtrl::OnFillBackground(CDC*)
{
    return FALSE;
}
PENDING void CZynEditCtrl::OnDrawText(CDC*) {}
PENDING void CZynEditCtrl::OnDrawSideBar(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnDrawLineNumbersBar(CDC*, CRect&) {}
PENDING void CZynEditCtrl::OnDrawLineNumbers(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnDrawLineNumber(CDC*, CRect, int) {}
PENDING void CZynEditCtrl::OnDrawChangeBar(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnFillOutlineMargin(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnDrawOutlineMargin(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnFillHighlightedBlock(CDC*, CRect) {}
PENDING void CZynEditCtrl::OnDrawScrollCorner(CDC*, CRect) {}
PENDING int CZynEditCtrl::OnDrawTextRun(CDC*, const CString&, CRect, int, COLORREF)
{
    return 0;
}
PENDING CSize CZynEditCtrl::GetTextExtent(CDC* pDC, LPCTSTR lpszText, int nLength) const
{
    return pDC->GetTextExtent(lpszText, nLength);
}
PENDING void CZynEditCtrl::OnDrawCurrentLine(CDC*, CRect, LPCRECT, BOOL) {}
PENDING void CZynEditCtrl::OnDrawLineColorMarkers(CDC*, int, CRect) {}
PENDING BOOL CZynEditCtrl::GetWordColor(const CString&, COLORREF&, COLORREF&)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::GetLineColorMarkerColors(int, COLORREF&, COLORREF&)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::GetHiliteMarkerColors(int, COLORREF&, COLORREF&)
{
    return FALSE;
}
PENDING void CZynEditCtrl::OnApplySelectionColors(COLORREF&, COLORREF&) {}
PENDING void CZynEditCtrl::OnApplyLineColorMarkerColors(COLORREF, COLORREF, COLORREF&, COLORREF&) {}
PENDING void CZynEditCtrl::OnApplyHiliteMarkerColors(COLORREF, COLORREF, COLORREF&, COLORREF&) {}
PENDING CFont* CZynEditCtrl::SelectFont(CDC* pDC, BOOL) const
{
    return m_hFont ? pDC->SelectObject(CFont::FromHandle(m_hFont)) : (CFont*)pDC->SelectStockObject(DEFAULT_GUI_FONT);
}
PENDING void CZynEditCtrl::RedrawLines(int, int)
{
    Invalidate(FALSE);
}
PENDING void CZynEditCtrl::RedrawTextRange(int, int)
{
    Invalidate(FALSE);
}
PENDING BOOL CZynEditCtrl::UpdateCurrentLineRect(BOOL)
{
    return FALSE;
}
PENDING void CZynEditCtrl::FindColorBlocks(int, int, std::vector<CZynFoundColorBlock>&) const {}
PENDING BOOL CZynEditCtrl::IsInsideMultiLineBlock(int, CZynFoundColorBlock&) const
{
    return FALSE;
}
PENDING int CZynEditCtrl::FindBlockEnd(const CZynColorBlock&, int) const
{
    return -1;
}
PENDING int CZynEditCtrl::GetEscapeSequenceLength(int, BOOL) const
{
    return 0;
}
PENDING COLORREF CZynEditCtrl::GetDefaultTextColor() const
{
    return m_clrText;
}
PENDING COLORREF CZynEditCtrl::GetDefaultBackColor() const
{
    return m_clrBack;
}
PENDING COLORREF CZynEditCtrl::GetDimTextColor() const
{
    return m_clrText;
}
PENDING void CZynEditCtrl::GetCurrentLineColors(COLORREF&, COLORREF&, COLORREF&) const {}

// --- Syntax settings
PENDING BOOL CZynEditCtrl::LoadXMLSettings(LPCTSTR)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::LoadXMLSettingsFromResource(LPCTSTR, LPCTSTR)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::LoadXMLSettingsFromResource(UINT, LPCTSTR)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::LoadXMLSettingsFromBuffer(const CString&)
{
    return FALSE;
}
PENDING void CZynEditCtrl::ClearColorData() {}
PENDING void CZynEditCtrl::SetWordColor(const CString&, COLORREF, COLORREF, BOOL) {}
PENDING POSITION CZynEditCtrl::AddColorBlock(const CString&, const CString&, BOOL, COLORREF, COLORREF, BOOL, BOOL)
{
    return nullptr;
}
PENDING BOOL CZynEditCtrl::IsNearBlockDelimiter(int) const
{
    return TRUE;
}
PENDING COLORREF CZynEditCtrl::ParseColor(const CString&)
{
    return 0;
}
PENDING COLORREF CZynEditCtrl::MakeDarkModeColor(COLORREF clr)
{
    return clr;
}

// --- Markers
PENDING POSITION CZynEditCtrl::InsertMarker(CZynEditMarker*, BOOL)
{
    return nullptr;
}
PENDING void CZynEditCtrl::GetMarkersInRange(int, CObList&, DWORD, int) const {}
PENDING void CZynEditCtrl::RemoveMarker(POSITION) {}
PENDING void CZynEditCtrl::DeleteMarkers(DWORD, BOOL) {}
PENDING void CZynEditCtrl::DeleteAllMarkers(BOOL) {}
PENDING CZynEditMarker* CZynEditCtrl::FindMarkerByData(DWORD_PTR) const
{
    return nullptr;
}
PENDING void CZynEditCtrl::GetMarkersByData(CObList&, DWORD_PTR) const {}
PENDING BOOL CZynEditCtrl::IsMarkerBeyond(const CZynEditMarker*, BOOL, int) const
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::GoToMarker(const CZynEditMarker*)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::HasMarkers(DWORD) const
{
    return FALSE;
}
PENDING void CZynEditCtrl::OnMarkersChanged(int, DWORD) {}
PENDING BOOL CZynEditCtrl::CopyMarkersFrom(const CZynEditCtrl*, BOOL)
{
    return FALSE;
}
PENDING void CZynEditCtrl::RedrawMarkerLine(int, BOOL) {}
PENDING void CZynEditCtrl::OnDrawMarker(CDC*, CRect, CZynEditMarker*) {}
PENDING void CZynEditCtrl::OnLinesShifted(int, int) {}
PENDING void CZynEditCtrl::OnLinesRemoved(int, int) {}

// --- Outlining
PENDING void CZynEditCtrl::OnInsertTextRange(int, int) {}
PENDING void CZynEditCtrl::OnDeleteTextRange(int, int) {}
PENDING BOOL CZynEditCtrl::LoadOutlineSettings(const CString&)
{
    return TRUE;
}
PENDING CZynOutlineParser* CZynEditCtrl::CreateOutlineParser()
{
    return nullptr;
}
PENDING void CZynEditCtrl::InitializeOutlining() {}
PENDING void CZynEditCtrl::DeleteOutlineData() {}
PENDING void CZynEditCtrl::EnableOutlining(BOOL) {}
PENDING void CZynEditCtrl::EnableAutoOutlining(BOOL, BOOL) {}
PENDING BOOL CZynEditCtrl::UpdateAutoOutlining(int, int, BOOL)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::UpdateAutoOutliningRange(int, int)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::IsOutlineChar(char16_t) const
{
    return FALSE;
}
PENDING void CZynEditCtrl::ApplyOutlineChanges(CZynOutlineChanges&, BOOL) {}
PENDING void CZynEditCtrl::ToggleOutlining() {}
PENDING BOOL CZynEditCtrl::ToggleNode(CZynOutlineNode*, BOOL)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::ToggleNodeAtLine(int)
{
    return FALSE;
}
PENDING CZynOutlineNode* CZynEditCtrl::FindNodeStartingOnLine(int) const
{
    return nullptr;
}
PENDING BOOL CZynEditCtrl::ExpandLine(int)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::ExpandRange(int, int, BOOL)
{
    return FALSE;
}
PENDING CZynOutlineNode* CZynEditCtrl::GetCollapsedBlockAt(int) const
{
    return nullptr;
}
PENDING CZynOutlineNode* CZynEditCtrl::FindNodeAt(int) const
{
    return nullptr;
}
PENDING CZynOutlineNode* CZynEditCtrl::HitTestOutlineNode(CPoint) const
{
    return nullptr;
}
PENDING void CZynEditCtrl::CollectCollapsedRanges(std::vector<CZynEditRange>&) const {}
PENDING int CZynEditCtrl::GetCollapsedWidth(int) const
{
    return 0;
}
PENDING int CZynEditCtrl::GetCollapsedColumns(int) const
{
    return 0;
}
PENDING CRect CZynEditCtrl::GetCollapsedTextRect(CDC*, const CZynOutlineNode*, CPoint) const
{
    return CRect(0, 0, 0, 0);
}
PENDING void CZynEditCtrl::DrawCollapsedText(CDC*, const CZynOutlineNode*, CRect, COLORREF, COLORREF) {}
PENDING void CZynEditCtrl::DrawOutlineMarginItem(CDC*, CRect, BOOL, BOOL) {}
PENDING void CZynEditCtrl::DrawOutlineTreeLines(CDC*, CRect, BOOL, BOOL, BOOL, BOOL) {}
PENDING BOOL CZynEditCtrl::IsInOutlineMargin(CPoint) const
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::IsInLineNumberMargin(CPoint) const
{
    return FALSE;
}
PENDING int CZynEditCtrl::HitTestOutlineButton(CPoint) const
{
    return -1;
}
PENDING void CZynEditCtrl::TrackOutlineButton(CPoint) {}
PENDING void CZynEditCtrl::ClearHotOutlineButton(BOOL) {}

// --- Hyperlinks
PENDING BOOL CZynEditCtrl::LoadHyperlinkSettings(const CString&)
{
    return TRUE;
}
PENDING BOOL CZynEditCtrl::FindHyperlink(int, int, CString&, int&) const
{
    return FALSE;
}
PENDING void CZynEditCtrl::AddVisibleHyperlink(const CString&, int) {}
PENDING int CZynEditCtrl::HitTestHyperlink(int) const
{
    return -1;
}
PENDING void CZynEditCtrl::OpenHyperlink(int, const CString&) {}
PENDING BOOL CZynEditCtrl::GetHyperlinkToolTip(CString&)
{
    return FALSE;
}

// --- Completion and symbols
PENDING BOOL CZynEditCtrl::FillIntelliSenseList(int&, CObList&)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::InvokeIntelliSense()
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::ShowIntelliSenseWnd(CObList&, int, int)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::FillSymbolList(CObList&)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::InvokeSymbolList()
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::ShowSymbolListWnd(CObList&, int, int)
{
    return FALSE;
}
PENDING int CZynEditCtrl::GetSymbolLength(int, BOOL) const
{
    return 0;
}
PENDING const CZynEditSymbol* CZynEditCtrl::FindSymbol(int, BOOL, int&) const
{
    return nullptr;
}
PENDING BOOL CZynEditCtrl::InsertIntelliSenseText(int, CObject*, const CString&, int, int, int)
{
    return FALSE;
}
PENDING void CZynEditCtrl::CloseIntelliSense() {}
PENDING BOOL CZynEditCtrl::ForwardWheelToIntelliSense(UINT, short)
{
    return FALSE;
}

// --- Find and replace, printing
PENDING BOOL CZynEditCtrl::FindText(int&, int&, const CString&, BOOL, BOOL, BOOL)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::FindNext(const CString&, BOOL, BOOL, BOOL)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::Replace(const CString&, const CString&, BOOL, BOOL, BOOL)
{
    return FALSE;
}
PENDING int CZynEditCtrl::ReplaceAll(const CString&, const CString&, BOOL, BOOL, BOOL)
{
    return 0;
}
PENDING void CZynEditCtrl::BeginPrinting(CDC*) {}
PENDING void CZynEditCtrl::EndPrinting() {}
PENDING void CZynEditCtrl::PrintPage(CDC*, CPrintInfo*) {}

// --- Menus, tooltips, words called incorrect
PENDING BOOL CZynEditCtrl::ShowContextMenu(CPoint)
{
    return FALSE;
}
PENDING BOOL CZynEditCtrl::ShowErrorWordMenu(CPoint)
{
    return FALSE;
}
PENDING CString CZynEditCtrl::GetErrorWordToolTip(const CZynEditErrorWord&) const
{
    return CString();
}
PENDING void CZynEditCtrl::DrawErrorUnderline(CDC*, CRect) {}
PENDING void CZynEditCtrl::CheckDrawnWords(CDC*, const CString&, CRect, int, int) {}
PENDING void CZynEditCtrl::AddErrorWord(CDC*, CRect, const CString&, int, int) {}
PENDING int CZynEditCtrl::HitTestErrorWord(CPoint) const
{
    return -1;
}
PENDING void CZynEditCtrl::EnableToolTips(BOOL) {}
PENDING void CZynEditCtrl::HideToolTip() {}
PENDING void CZynEditCtrl::UpdateToolTip(CPoint) {}
PENDING BOOL CZynEditCtrl::GetCollapsedBlockToolTip(CString&, BOOL)
{
    return FALSE;
}
PENDING void CZynEditCtrl::TrimLeadingBlankLines(CString&) {}
PENDING void CZynEditCtrl::DrawBorder(CDC*, CRect) {}

// --- Switches
PENDING void CZynEditCtrl::SetOutlineMargin(BOOL, int) {}
PENDING void CZynEditCtrl::SetLineNumbersMargin(BOOL, int, int) {}
PENDING void CZynEditCtrl::SetOutlineMarginMode(int) {}
PENDING void CZynEditCtrl::SetGutterMode(BOOL) {}
PENDING void CZynEditCtrl::SetCurrentLineHighlight(BOOL, int, BOOL) {}

// --- Messages
PENDING BOOL CZynEditCtrl::PreTranslateMessage(MSG* pMsg)
{
    return CWnd::PreTranslateMessage(pMsg);
}
PENDING void CZynEditCtrl::OnPaint()
{
    CPaintDC dc(this);
}
PENDING LRESULT CZynEditCtrl::OnPrintClient(WPARAM, LPARAM)
{
    return Default();
}
PENDING void CZynEditCtrl::OnSysColorChange() {}
PENDING void CZynEditCtrl::OnNcPaint()
{
    Default();
}
PENDING void CZynEditCtrl::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS*)
{
    Default();
}
PENDING void CZynEditCtrl::OnStyleChanging(int, LPSTYLESTRUCT)
{
    Default();
}
PENDING BOOL CZynEditCtrl::OnToolTipNeedText(UINT, NMHDR*, LRESULT*)
{
    return FALSE;
}
PENDING LRESULT CZynEditCtrl::OnUpdateToolTips(WPARAM, LPARAM)
{
    return 0;
}
PENDING LRESULT CZynEditCtrl::OnEraseCompactScrollBar(WPARAM, LPARAM)
{
    return 0;
}
PENDING LRESULT CZynEditCtrl::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    return Default();
}
PENDING LRESULT CZynEditCtrl::OnPreCloseFrame(WPARAM, LPARAM)
{
    return 0;
}
PENDING LRESULT CZynEditCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    return 0;
}
