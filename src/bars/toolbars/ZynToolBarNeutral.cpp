// Operations that have no answer yet.
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynAccessible.h"
#include "core/ZynRegistry.h"
#include "core/ZynXmlDocument.h"

// Answers toolbar and button operations with neutral results: a body either returns a
// value-initialised object or is empty. No body here reads an argument, touches member state or
// calls another method, so the calls may come in any order and nothing handed to one is visible to
// a later one. A BOOL result is FALSE, a pointer is null, a number is zero, and CString, CSize and
// CRect results are empty. Output parameters keep what the caller put in them, so initialise them
// before the call and test the result before using them.
BOOL CZynToolBar::Create(CWnd* parent, DWORD style, UINT id)
{ return {}; }

// FALSE is how MFC creation functions report failure, so a caller that tests the result takes its
// failure path and must not use a window handle afterwards.
BOOL CZynToolBar::CreateEx(CWnd* parent, DWORD controlStyle, DWORD style, CRect borders, UINT id)
{ return {}; }

BOOL CZynToolBar::LoadBitmap(UINT id, UINT coldId, UINT menuId, BOOL locked, UINT disabledId, UINT menuDisabledId)
{ return {}; }

BOOL CZynToolBar::LoadToolBar(UINT id, UINT coldId, UINT menuId, BOOL locked, UINT disabledId, UINT menuDisabledId, UINT hotId)
{ return {}; }

BOOL CZynToolBar::LoadBitmapEx(const CZynToolBarImageIds& ids, BOOL locked)
{ return {}; }

BOOL CZynToolBar::LoadToolBarEx(UINT id, const CZynToolBarImageIds& ids, BOOL locked)
{ return {}; }

BOOL CZynToolBar::SetButtons(const UINT* ids, int count, BOOL remapImages)
{ return {}; }

// The pointer is neither stored nor deleted, so the button stays in the caller's hands after the
// call. The result does not depend on the index: asking for position 5 gives 0.
int CZynToolBar::InsertButtonObject(CZynToolbarButton* button, int index)
{ return {}; }

int CZynToolBar::InsertButton(const CZynToolbarButton& button, int index)
{ return {}; }

int CZynToolBar::InsertSeparator(int index)
{ return {}; }

BOOL CZynToolBar::RemoveButton(int index)
{ return {}; }

// No button object is deleted here, so button pointers held elsewhere are not invalidated by this
// call.
void CZynToolBar::RemoveAllButtons()
{}

int CZynToolBar::ReplaceButton(UINT command, const CZynToolbarButton& button, BOOL all)
{ return {}; }

// Null comes back for valid and out-of-range indexes alike, with no range check, so test the
// pointer before dereferencing it.
CZynToolbarButton* CZynToolBar::GetButton(int index) const
{ return {}; }

CZynToolbarButton* CZynToolBar::FindButton(UINT command) const
{ return {}; }

// CommandToIndex(100, 4) gives 0, a position before the requested start. Passing that 0 to
// GetButton yields null, so a two-step lookup ends the same way as FindButton.
int CZynToolBar::CommandToIndex(UINT command, int start) const
{ return {}; }

int CZynToolBar::ButtonToIndex(const CZynToolbarButton* button) const
{ return {}; }

UINT CZynToolBar::GetItemID(int index) const
{ return {}; }

UINT CZynToolBar::GetButtonStyle(int index) const
{ return {}; }

void CZynToolBar::SetButtonStyle(int index, UINT style)
{}

// An empty CString, not a null pointer, so the result can be passed on as an LPCTSTR without a
// null test.
CString CZynToolBar::GetButtonText(int index) const
{ return {}; }

BOOL CZynToolBar::SetButtonText(int index, LPCTSTR text)
{ return {}; }

BOOL CZynToolBar::SetButtonTextOrStyle(int index, LPCTSTR text, BOOL showText, BOOL showImage)
{ return {}; }

BOOL CZynToolBar::SetDefaultButtonText(CZynToolbarButton* button)
{ return {}; }

void CZynToolBar::SetSizes(CSize button, CSize image)
{}

void CZynToolBar::SetLockedSizes(CSize button, CSize image, BOOL noDpiScaling)
{}

void CZynToolBar::SetMenuSizes(CSize button, CSize image)
{}

// The cell is 0 by 0. Code that divides a length by the cell width or height has to check for zero
// first.
CSize CZynToolBar::CalcCellSize()
{ return {}; }

CSize CZynToolBar::GetButtonOrImageSize(BOOL large) const
{ return {}; }

// Works on the caller's object, so a size of 16 by 15 is still 16 by 15 afterwards.
// ScaleWidthByDpi differs, because its answer is the return value: a width of 16 gives 0.
void CZynToolBar::ScaleSizeByDpi(CSize& size) const
{}

int CZynToolBar::ScaleWidthByDpi(int width) const
{ return {}; }

// The window pointer is not dereferenced, so null gets the same 0 by 0 answer as a real window.
CSize CZynToolBar::GetMenuImageSize(const CWnd* window)
{ return {}; }

CSize CZynToolBar::GetMenuButtonSize()
{ return {}; }

void CZynToolBar::SetLargeIcons(BOOL large)
{}

int CZynToolBar::GetMaxButtonHeight()
{ return {}; }

int CZynToolBar::WrapToolBar(int width, int height, CDC* dc, int buttonWidth, int buttonHeight)
{ return {}; }

void CZynToolBar::SizeToolBar(int length, BOOL lengthIsHeight)
{}

CSize CZynToolBar::GetPopupBarSize(BOOL vertical)
{ return {}; }

// Mode and length do not influence the answer. CalcFixedLayout and CalcSize also give 0 by 0, so
// the three size queries agree with each other.
CSize CZynToolBar::CalcLayout(DWORD mode, int length)
{ return {}; }

CSize CZynToolBar::CalcFixedLayout(BOOL stretch, BOOL horz)
{ return {}; }

CSize CZynToolBar::CalcSize(int length, BOOL lengthIsHeight)
{ return {}; }

void CZynToolBar::LayoutButtons()
{}

void CZynToolBar::AdjustSizeImmediate(BOOL recalc)
{}

BOOL CZynToolBar::HasVisibleCustomizeButton() const
{ return {}; }

BOOL CZynToolBar::IsHiddenCommandButton(const CZynToolbarButton* button) const
{ return {}; }

void CZynToolBar::UpdateWindowRegion()
{}

// No GDI call is made, so the selected objects, clipping and text colours of the device context
// are as the caller left them.
void CZynToolBar::DoPaint(CDC* dc)
{}

BOOL CZynToolBar::DrawButton(CDC* dc, CZynToolbarButton* button, CZynImageStrip* images, BOOL highlight, BOOL disabledImages)
{ return {}; }

void CZynToolBar::DrawSeparator(CDC* dc, const CRect& rect, BOOL horz)
{}

void CZynToolBar::GetSeparatorRect(const CZynToolbarButton* button, CRect& rect, BOOL horz) const
{}

BOOL CZynToolBar::IsButtonHighlighted(int index) const
{ return {}; }

int CZynToolBar::HitTest(CPoint point) const
{ return {}; }

// A rectangle of 0, 0, 23, 22 passed in comes back as 0, 0, 23, 22. With no return value to test,
// the caller should empty it beforehand to recognise that nothing was filled in.
void CZynToolBar::GetItemRect(int index, CRect& rect) const
{}

void CZynToolBar::GetInvalidateItemRect(int index, CRect& rect) const
{}

CZynToolbarButton* CZynToolBar::InvalidateButton(int index)
{ return {}; }

void CZynToolBar::InvalidateCustomizeButton()
{}

// Null means no font was selected into the device context, so there is no earlier font to put
// back. Test for null before restoring with SelectObject.
CFont* CZynToolBar::SelectDefaultFont(CDC* dc)
{ return {}; }

void CZynToolBar::OnChangeVisualManager()
{}

void CZynToolBar::ReloadImages()
{}

void CZynToolBar::NotifyButtons()
{}

void CZynToolBar::RedrawMnemonicButtons()
{}

void CZynToolBar::UpdateTooltips(BOOL recreate)
{}

INT_PTR CZynToolBar::OnToolHitTest(CPoint point, TOOLINFO* info) const
{ return {}; }

// The text keeps its earlier contents, and FALSE is the only sign that they are not an answer. The
// tooltip and shortcut lookups below follow the same rule.
BOOL CZynToolBar::GetMessageString(UINT id, CString& text) const
{ return {}; }

BOOL CZynToolBar::GetButtonTooltipFromFrame(CZynToolbarButton* button, CString& text) const
{ return {}; }

BOOL CZynToolBar::GetButtonShortcutText(CZynToolbarButton* button, CString& text) const
{ return {}; }

void CZynToolBar::ShowCommandMessageString(UINT id)
{}

// FALSE tells MFC that the message was not consumed, so it goes on to normal translation and
// dispatch. TRUE would stop it there.
BOOL CZynToolBar::PreTranslateMessage(MSG* msg)
{ return {}; }

void CZynToolBar::Deactivate()
{}

void CZynToolBar::RestoreFocus()
{}

BOOL CZynToolBar::SetHighlightedButton(int index)
{ return {}; }

// The index is not written, so it may be null, and its value means nothing when the returned
// pointer is null.
CZynToolbarMenuButton* CZynToolBar::GetDroppedDownMenu(int* index) const
{ return {}; }

BOOL CZynToolBar::HighlightButtonObject(CZynToolbarButton* button)
{ return {}; }

BOOL CZynToolBar::DropDownMenu(CZynToolbarButton* button)
{ return {}; }

BOOL CZynToolBar::InvokeCommand(CZynToolbarButton* button)
{ return {}; }

BOOL CZynToolBar::TranslateChar(UINT character)
{ return {}; }

void CZynToolBar::UpdateMnemonics()
{}

BOOL CZynToolBar::OnButtonClicked(CZynToolbarButton* button)
{ return {}; }

BOOL CZynToolBar::NotifyControlCommand(CZynToolbarButton* button, BOOL keyboard, int code, WPARAM wParam, LPARAM lParam)
{ return {}; }

void CZynToolBar::InstallHelpModeHook(BOOL install)
{}

// No CCmdUI object is built, so no update handler is run from here and disableIfNoHandler has no
// effect.
void CZynToolBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{}

void CZynToolBar::UpdateButton(int index)
{}

CCmdTarget* CZynToolBar::GetUpdateTarget() const
{ return {}; }

// Zero children matches GetAccChildButton, which gives null for each child number. Keep the two
// consistent, since a positive count would invite lookups that return null.
int CZynToolBar::GetAccChildCount() const
{ return {}; }

CZynToolbarButton* CZynToolBar::GetAccChildButton(int child) const
{ return {}; }

int CZynToolBar::GetAccChildId(int index) const
{ return {}; }

void CZynToolBar::NotifyAccFocus(int index)
{}

BOOL CZynToolBar::OnSetAccData(long child)
{ return {}; }

// The list is neither cleared nor extended. A list that arrives with 2 entries leaves with 2 while
// the result is 0, so the result is not the list's length.
int CZynToolBar::GetCommandButtons(UINT command, CObList& buttons)
{ return {}; }

BOOL CZynToolBar::SetCustomizeMode(BOOL on)
{ return {}; }

BOOL CZynToolBar::SetUserImages(CZynImageStrip* images, BOOL adjustSize)
{ return {}; }

void CZynToolBar::SetAutoColdImages(BOOL on, int percentage)
{}

// A zero COLORREF is black, RGB(0, 0, 0), and not a marker for a missing colour.
COLORREF CZynToolBar::GetButtonTextColor()
{ return {}; }

void CZynToolBar::CleanUpImages()
{}

BOOL CZynToolBar::SaveParameters(LPCTSTR profile)
{ return {}; }

BOOL CZynToolBar::LoadParameters(LPCTSTR profile)
{ return {}; }

BOOL CZynToolBar::LoadLargeIconsParameter(LPCTSTR profile)
{ return {}; }

void CZynToolBar::AddCommandUsage(UINT command)
{}

// Earlier AddCommandUsage calls do not change this answer, because that method records nothing.
BOOL CZynToolBar::IsCommandRarelyUsed(UINT command)
{ return {}; }

void CZynToolBar::AddBasicCommand(UINT command)
{}

// The list is not copied or referenced after the call, so the caller may destroy it at once.
// IsHiddenCommand still answers FALSE for the commands it contained.
void CZynToolBar::SetHiddenCommands(const CList<UINT, UINT>& commands, BOOL on, BOOL skipWhenSame)
{}

BOOL CZynToolBar::IsHiddenCommand(UINT command)
{ return {}; }

void CZynToolBar::SetNonPermittedCommands(const CList<UINT, UINT>& commands, BOOL redraw, BOOL merge)
{}

void CZynToolBar::EnableButtonContentDialogs(BOOL on, DWORD options, const CList<UINT, UINT>* excluded)
{}

// The archive position does not move in either direction, so storing and loading stay matched. A
// field added here must be written and read in the same order, or whatever follows in the archive
// is read from the wrong place.
void CZynToolBar::Serialize(CArchive& archive)
{}

BOOL CZynToolBar::SaveState(LPCTSTR profile, int index, UINT id)
{ return {}; }

BOOL CZynToolBar::LoadState(LPCTSTR profile, int index, UINT id)
{ return {}; }

BOOL CZynToolBar::RemoveStateFromRegistry(LPCTSTR profile, int index, UINT id)
{ return {}; }

BOOL CZynToolBar::RestoreOriginalState()
{ return {}; }

// The registry object is not used, so whatever key it has open stays open and its closing remains
// with the caller.
BOOL CZynToolBar::SaveOriginalState(CZynRegistry& registry)
{ return {}; }

BOOL CZynToolBar::LoadLastOriginalState(CZynRegistry& registry)
{ return {}; }

BOOL CZynToolBar::MergeWithOriginalButtons(const CObList& stored)
{ return {}; }

void CZynToolBar::SaveResetState(CZynRegistry& registry)
{}

BOOL CZynToolBar::LoadResetState(CZynRegistry& registry)
{ return {}; }

int CZynToolBar::InsertResetItem(const CZynToolbarButton& button, int index)
{ return {}; }

BOOL CZynToolBar::RemoveResetItem(UINT command)
{ return {}; }

BOOL CZynToolBar::ResetAllImages()
{ return {}; }

// CObList holds bare pointers and does not delete the objects behind them. The list comes back
// with the same entries, and their ownership has not moved to the toolbar.
void CZynToolBar::ReplaceButtons(CObList& buttons)
{}

void CZynToolBar::NotifyFrameOfChange()
{}

BOOL CZynToolBar::LoadFromXMLResource(LPCTSTR name)
{ return {}; }

BOOL CZynToolBar::LoadOriginalXml(UINT id)
{ return {}; }

// Neither the buffer nor its length is examined, so a null pointer or zero length gets the same
// FALSE as real data. The buffer may be freed as soon as the call returns.
BOOL CZynToolBar::LoadFromXMLBuffer(const void* data, UINT length)
{ return {}; }

CZynToolbarButton* CZynToolBar::LoadButtonFromXML(const CZynXmlElement& element)
{ return {}; }

void CZynToolBar::OnCustomizeMode(BOOL on)
{}

BOOL CZynToolBar::EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu)
{ return {}; }

CZynToolbarButton* CZynToolBar::CreateDroppedButton(COleDataObject* data)
{ return {}; }

void CZynToolBar::ChangeGroupByDrag(CZynToolbarButton* button, CPoint start, CPoint drop)
{}

BOOL CZynToolBar::EnableCustomizeButton(BOOL on, int command, const CString& text, BOOL addOrRemove, int look)
{ return {}; }

// Does not load the string resource or forward to the CString overload, so a change to one
// overload does not reach the other.
BOOL CZynToolBar::EnableCustomizeButton(BOOL on, int command, UINT textId, BOOL addOrRemove, int look)
{ return {}; }

void CZynToolBar::EnableTextLabels(BOOL on)
{}

BOOL CZynToolBar::IsUserDefinedToolbar() const
{ return {}; }

BOOL CZynToolBar::IsInPartnerRow() const
{ return {}; }

BOOL CZynToolBar::IsPartnerOnSameDockBar() const
{ return {}; }

void CZynToolBar::JoinPartnerRow()
{}

void CZynToolBar::SplitPartnerRow()
{}

DROPEFFECT CZynToolBar::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{ return {}; }

void CZynToolBar::OnDragLeave()
{}

// Zero is DROPEFFECT_NONE, as in OnDragEnter, which makes OLE show the no-drop cursor. Releasing
// the mouse while that is the current effect leads to a drag-leave call instead of a drop.
DROPEFFECT CZynToolBar::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{ return {}; }

BOOL CZynToolBar::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{ return {}; }

int CZynToolBar::FindDropIndex(CPoint point, CRect& rect) const
{ return {}; }

void CZynToolBar::DrawDropIndicator(CDC* dc)
{}

CRect CZynToolBar::GetDropIndicatorArea() const
{ return {}; }

void CZynToolBar::EnableDocking(DWORD alignment)
{}

void CZynToolBar::OnBeforeChangeParent(CWnd* parent, BOOL delay)
{}

void CZynToolBar::OnAfterFloat()
{}

CSize CZynToolBar::GetExtraBorderSize(int& mode) const
{ return {}; }

// FALSE tells MFC that the command was not handled here, and no command is routed onward by this
// body.
BOOL CZynToolBar::OnCommand(WPARAM wParam, LPARAM lParam)
{ return {}; }

// Zero as an HRESULT is S_OK, yet the count is not written, so it holds whatever it held before.
// The caller has to set it first; the same goes for the outputs of the accessibility methods that
// follow.
HRESULT CZynToolBar::get_accChildCount(LONG* count)
{ return {}; }

// No interface pointer is handed out, so there is no reference to release. Set the result to null
// before calling.
HRESULT CZynToolBar::get_accChild(VARIANT child, IDispatch** result)
{ return {}; }

HRESULT CZynToolBar::get_accRole(VARIANT child, VARIANT* role)
{ return {}; }

HRESULT CZynToolBar::get_accState(VARIANT child, VARIANT* state)
{ return {}; }

HRESULT CZynToolBar::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{ return {}; }

HRESULT CZynToolBar::accHitTest(LONG x, LONG y, VARIANT* child)
{ return {}; }

HRESULT CZynToolBar::accDoDefaultAction(VARIANT child)
{ return {}; }

// Zero lets window creation continue; -1 would make Windows destroy the window.
int CZynToolBar::OnCreate(LPCREATESTRUCT create)
{ return {}; }

void CZynToolBar::OnDestroy()
{}

void CZynToolBar::OnSize(UINT type, int cx, int cy)
{}

void CZynToolBar::OnShowWindow(BOOL show, UINT status)
{}

// FALSE leaves the background marked as needing erasure, which the next BeginPaint reports through
// fErase.
BOOL CZynToolBar::OnEraseBkgnd(CDC* dc)
{ return {}; }

// Leaving the proposed rectangle unchanged makes the client area as large as the whole window, so
// no frame is left for OnNcPaint to draw.
void CZynToolBar::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params)
{}

void CZynToolBar::OnNcPaint()
{}

LRESULT CZynToolBar::OnNcHitTest(CPoint point)
{ return {}; }

void CZynToolBar::OnWindowPosChanged(WINDOWPOS* position)
{}

// The requested position, size and flags are not edited, so they go through as asked.
void CZynToolBar::OnWindowPosChanging(WINDOWPOS* position)
{}

void CZynToolBar::OnSettingChange(UINT flags, LPCTSTR section)
{}

void CZynToolBar::OnSysColorChange()
{}

HBRUSH CZynToolBar::OnCtlColor(CDC* dc, CWnd* control, UINT color)
{ return {}; }

// Mouse capture is not taken here, so the button-up and cancel handlers have none to release.
void CZynToolBar::OnLButtonDown(UINT flags, CPoint point)
{}

void CZynToolBar::OnLButtonUp(UINT flags, CPoint point)
{}

void CZynToolBar::OnLButtonDblClk(UINT flags, CPoint point)
{}

void CZynToolBar::OnRButtonDown(UINT flags, CPoint point)
{}

void CZynToolBar::OnMouseMove(UINT flags, CPoint point)
{}

LRESULT CZynToolBar::OnMouseLeave(WPARAM, LPARAM)
{ return {}; }

void CZynToolBar::OnCancelMode()
{}

BOOL CZynToolBar::OnSetCursor(CWnd* window, UINT hit, UINT message)
{ return {}; }

void CZynToolBar::OnSetFocus(CWnd* old)
{}

void CZynToolBar::OnKillFocus(CWnd* next)
{}

void CZynToolBar::OnContextMenu(CWnd* window, CPoint point)
{}

LRESULT CZynToolBar::OnHelpHitTest(WPARAM, LPARAM lParam)
{ return {}; }

// With MFC's extended notify maps, FALSE lets the notification go on to other handlers. Neither
// the header nor the result is written.
BOOL CZynToolBar::OnNeedTipText(UINT id, NMHDR* header, LRESULT* result)
{ return {}; }

LRESULT CZynToolBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{ return {}; }

LRESULT CZynToolBar::OnSetControlAero(WPARAM wParam, LPARAM lParam)
{ return {}; }

LRESULT CZynToolBar::OnDPIChangedAfterParent(WPARAM, LPARAM)
{ return {}; }

LRESULT CZynToolBar::OnPostDPIChanged(WPARAM, LPARAM)
{ return {}; }

LRESULT CZynToolBar::OnAfterChangeUILanguage(WPARAM, LPARAM)
{ return {}; }

LRESULT CZynToolBar::OnPromptReset(WPARAM, LPARAM)
{ return {}; }

LRESULT CZynToolBar::OnGetButtonCount(WPARAM, LPARAM)
{ return {}; }

// The LPARAM is not cast to a pointer, so the memory it may refer to is left alone.
LRESULT CZynToolBar::OnGetItemRect(WPARAM index, LPARAM rect)
{ return {}; }

LRESULT CZynToolBar::OnGetButton(WPARAM index, LPARAM button)
{ return {}; }

LRESULT CZynToolBar::OnGetButtonText(WPARAM command, LPARAM buffer)
{ return {}; }

BOOL CZynToolBar::BeginCustomizingButton(int hit, UINT flags, CPoint point)
{ return {}; }

void CZynToolBar::TrackWidthChange(CPoint point)
{}

void CZynToolBar::EndWidthChange(CPoint point)
{}

// There is no width to roll back, because neither BeginCustomizingButton nor TrackWidthChange
// records a starting one.
void CZynToolBar::CancelWidthChange()
{}

BOOL CZynToolBar::IsOverWidthEdge(CPoint point) const
{ return {}; }

CWnd* CZynToolBar::GetCommandTarget() const
{ return {}; }

// Nothing is sent or posted, whatever the post flag says, and GetCommandTarget is not consulted.
// Anything that lParam refers to stays the caller's to release.
BOOL CZynToolBar::SendButtonCommand(UINT command, BOOL post, int code, LPARAM lParam)
{ return {}; }

BOOL CZynToolBar::OpenNeighbourMenu(int step)
{ return {}; }

void CZynToolBar::SelectDropOwner(CZynToolBar* selected)
{}

void CZynToolbarButton::Serialize(CArchive& archive)
{}

// The destination keeps its own values, so copying a button onto itself needs no special check.
void CZynToolbarButton::CopyFrom(const CZynToolbarButton& other)
{}

void CZynToolbarButton::SetImage(int image)
{}

void CZynToolbarButton::ResetImageToDefault()
{}

BOOL CZynToolbarButton::GetText(CString& text) const
{ return {}; }

CString CZynToolbarButton::GetDisplayText() const
{ return {}; }

// The null character comes back even for text with a marked letter, such as "&File", so it must
// not be matched against typed keys.
TCHAR CZynToolbarButton::GetTextMnemonic(const CString& text)
{ return {}; }

CSize CZynToolbarButton::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{ return {}; }

void CZynToolbarButton::SetRect(const CRect& rect)
{}

BOOL CZynToolbarButton::IsVisibleButton() const
{ return {}; }

BOOL CZynToolbarButton::IsFirstInGroup() const
{ return {}; }

BOOL CZynToolbarButton::IsLastInGroup() const
{ return {}; }

int CZynToolbarButton::NormalizeLength(int length) const
{ return {}; }

void CZynToolbarButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize, BOOL highlight, BOOL border, BOOL grayDisabled)
{}

int CZynToolbarButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{ return {}; }

// The rectangle is passed by value, so even a measuring format could not hand an adjusted
// rectangle back to the caller. The returned integer is the sole output.
int CZynToolbarButton::DrawButtonText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color, int state)
{ return {}; }

void CZynToolbarButton::Redraw()
{}

void CZynToolbarButton::RedrawHostedWindow()
{}

LRESULT CZynToolbarButton::SetOnGlass(BOOL on)
{ return {}; }

void CZynToolbarButton::FillBackground(CDC* dc, CRect rect, BOOL highlight, BOOL checkedImageFrame)
{}

BOOL CZynToolbarButton::IsHighlighted() const
{ return {}; }

// The badge answers agree: none present, size 0 by 0, an empty rectangle and nothing drawn. A
// change to one of these four methods has to be carried into the others.
BOOL CZynToolbarButton::HasBadge() const
{ return {}; }

CSize CZynToolbarButton::GetBadgeSize() const
{ return {}; }

CRect CZynToolbarButton::GetBadgeRect() const
{ return {}; }

void CZynToolbarButton::DrawBadge(CDC* dc)
{}

BOOL CZynToolbarButton::GetKeyboardShortcut(CString& text) const
{ return {}; }

void CZynToolbarButton::OnChangeParentWnd(CWnd* parent)
{}

void CZynToolbarButton::EnableWindow(BOOL enable)
{}

BOOL CZynToolbarButton::IsWindowVisible() const
{ return {}; }

BOOL CZynToolbarButton::IsOwnerOf(HWND window) const
{ return {}; }

BOOL CZynToolbarButton::HasFocus() const
{ return {}; }

void CZynToolbarButton::ReleaseFocus()
{}

// The value is not written, so null may be passed for it, and the returned frame must be tested
// before use.
CFrameWnd* CZynToolbarButton::QueryHostFrame(CWnd* window, double* value) const
{ return {}; }

BOOL CZynToolbarButton::IsOnDockedToolbar() const
{ return {}; }

BOOL CZynToolbarButton::IsCustomizing() const
{ return {}; }

BOOL CZynToolbarButton::GetCustomDescription(CString& text) const
{ return {}; }

BOOL CZynToolbarButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{ return {}; }

BOOL CZynToolbarButton::MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix, int maximum)
{ return {}; }

BOOL CZynToolbarButton::AddToSearchResults(const CString& prefix, SearchResults& results, int maximum)
{ return {}; }

BOOL CZynToolbarButton::ExportToMenuButton(CZynToolbarMenuButton& button) const
{ return {}; }

BOOL CZynToolbarButton::CanBeCustomized() const
{ return {}; }

BOOL CZynToolbarButton::PrepareDrag(COleDataSource& source)
{ return {}; }

CZynToolbarButton* CZynToolbarButton::CreateFromOleData(COleDataObject* data)
{ return {}; }

// Zero is also what RegisterClipboardFormat returns on failure, so do not offer or request OLE
// data with it.
CLIPFORMAT CZynToolbarButton::GetClipboardFormat()
{ return {}; }

// The COM pointers are neither AddRef'd nor released, so their reference counts stay the caller's
// concern.
void CZynToolbarButton::WriteXML(IXMLDOMDocument* document, IXMLDOMElement* parent, LPCTSTR name)
{}

void CZynToolbarButton::SaveToXML(IXMLDOMElement* element)
{}

void CZynToolbarButton::LoadFromXML(IXMLDOMElement* element)
{}

// The cancelled flag is not set either way. Initialise it to FALSE first, or a stale TRUE would
// look like a cancelled dialog.
BOOL CZynToolbarButton::ShowCommandContent(BOOL& cancelled)
{ return {}; }

BOOL CZynToolbarButton::ShowContentDialog(BOOL& cancelled)
{ return {}; }

CSize CZynToolbarButton::GetBaseSize(CSize sizeDefault, BOOL horz) const
{ return {}; }

CString CZynToolbarButton::GetMeasuredText() const
{ return {}; }

int CZynToolbarButton::GetTextCategory() const
{ return {}; }

// Gives its own answer instead of calling the CZynToolbarButton method of the same name, so
// filling in data there would not change what labels report.
BOOL CZynToolbarLabel::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{ return {}; }

