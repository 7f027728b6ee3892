/*
 * Paints the button in all its forms. OnPaint, OnPrintClient and DrawItem all lead to OnDraw,
 * which lays the ground, face and border, shrinks the rectangle to what is left, has OnDrawContent
 * place image and text in it, and draws the focus mark last. The steps share members, so their
 * order counts: the face may supply m_clrThemeText for GetContentColor, and the content leaves
 * currentTextColor for the focus mark of check boxes. With m_bMeasuring set, the content is laid
 * out without being drawn, and contentBottom tells how far down it reaches.
 */
#include <algorithm>
#include <cmath>

#include "controls/ZynButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

namespace
{
UINT GetAlignFormat(int textAlign)
{
    switch (textAlign) {
    case CZynButton::AlignRight: return DT_RIGHT;
    case CZynButton::AlignCenter: return DT_CENTER;
    default: return DT_LEFT;
    }
}
}

// --- When

BOOL CZynButton::PaintsItself() const
{
    // For these kinds OnPaint and OnPrintClient call OnDraw themselves. The others, such as a
    // plain push button or an automatic radio button, go to Default(), and their owner drawing
    // comes back through DrawItem.
    return isThreeState || (isRadio && !isAuto) || isCommandLink;
}

UINT CZynButton::GetDrawState()
{
    // Builds the bits that the system would pass in itemState. ODS_SELECTED isn't among them, so
    // the drawing steps ask IsPressed() for the pressed look.
    UINT state = 0;
    if (::GetFocus() == m_hWnd)
        state |= ODS_FOCUS;
    if (!IsWindowEnabled())
        state |= ODS_DISABLED;
    if (!CZynCommonTools::IsFocusCueVisible(this))
        state |= ODS_NOFOCUSRECT;
    return state;
}

void CZynButton::OnPaint()
{
    // Must come before the paint DC: BeginPaint validates the update region, and the default
    // handler would then find nothing left to paint.
    if (!PaintsItself()) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    OnDraw(&dc, client, GetDrawState());
}

LRESULT CZynButton::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // wParam carries the target DC. Without PRF_CLIENT the client area isn't wanted, so the
    // default handler answers.
    if (!(lParam & PRF_CLIENT) || !PaintsItself())
        return Default();
    CRect client;
    GetClientRect(client);
    OnDraw(CDC::FromHandle(HDC(wParam)), client, GetDrawState());
    return 0;
}

void CZynButton::DrawItem(LPDRAWITEMSTRUCT draw)
{
    OnDraw(CDC::FromHandle(draw->hDC), draw->rcItem, draw->itemState);
}

// --- The whole button

void CZynButton::OnDraw(CDC* dc, CRect rect, UINT state)
{
    CZynDpiContextScope dpi(this);
    // From here on dc means the memory DC, so that no later step draws past it straight to the
    // target.
    CZynMemoryDC memory(*dc, this);
    dc = &memory.GetDC();
    // The window stays where it is and only looks absent, because nothing but the parent's ground
    // is painted.
    if (m_nDisabledSeconds > 0 && m_bHideWhileDisabled) {
        OnDrawParentBackground(dc, rect);
        return;
    }
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    const int two = CZynCommonTools::ScaleByDpi(2, this);
    const bool isPressed = IsPressed();
    // NoColor means that the theme has named no text colour. A value left from the last painting
    // would otherwise reach GetContentColor.
    m_clrThemeText = NoColor;

    // A command link has no face until it is pressed; it shows the parent's ground, with a frame
    // when hot or default. A pressed one goes on to the push button branch below.
    if (isCommandLink && !isPressed) {
        OnDrawParentBackground(dc, rect);
        if (hot || isDefault) {
            COLORREF frame = hot ? SystemInfo().m_clrBarShadow : vm->GetLinkButtonColor(this, TRUE, FALSE);
            dc->Draw3dRect(rect, frame, frame);
        }
        rect.DeflateRect(two, two);
    } else if (!IsPushButton() && !(GetStyle() & BS_PUSHLIKE)) {
        rect = DrawCheckOrRadio(dc, rect);
    } else {
        // A semi-flat button at rest shows only the parent's ground. GetContentColor tests for the
        // same state, so that the text suits that ground.
        const bool isIdle = borderStyle == BorderSemiFlat && !hot && !isPressed && !IsChecked();
        bool isDrawn = false;
        if (IsThemed() && !transparent) {
            if (isIdle) {
                OnDrawParentBackground(dc, rect);
                isDrawn = true;
            } else if (vm->DrawButtonBackground(dc, rect, this, m_clrThemeText)) {
                const bool isFocused = (state & ODS_FOCUS) && drawFocus && !(state & ODS_NOFOCUSRECT);
                if (faceColor != NoColor && SystemInfo().m_nBitsPerPixel > 8)
                    TintThemedFace(dc, rect, hot || isPressed || IsChecked() || isFocused);
                isDrawn = true;
            }
        }
        // A themed face leaves a fixed margin for the content, while OnDrawBorder shrinks rect
        // itself, by reference, according to the lines it draws.
        if (isDrawn) {
            rect.DeflateRect(two, two);
        } else {
            // A text colour meant for the theme's face needn't suit the classic one, so it is
            // dropped before falling back.
            m_clrThemeText = NoColor;
            OnFillBackground(dc, rect);
            OnDrawBorder(dc, rect, state);
        }
    }
    OnDrawContent(dc, rect, state);
    // Comes after the content, since the mark of a check box uses currentTextColor, which
    // OnDrawContent sets. The colour is valid only during painting and is cleared right after.
    if (drawFocus && (state & ODS_FOCUS) && !(state & ODS_NOFOCUSRECT))
        OnDrawFocusRect(dc, rect);
    currentTextColor = NoColor;
}

void CZynButton::OnDrawParentBackground(CDC* dc, CRect rect)
{
    // An empty rectangle is passed on as null instead of as an area without size. If the parent's
    // ground can't be drawn, the plain button face takes its place.
    if (!CZynCommonTools::DrawParentBackground(this, dc, rect.IsRectEmpty() ? nullptr : LPCRECT(rect)))
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
}

// Gives the rectangle of the text beside the box.
CRect CZynButton::DrawCheckOrRadio(CDC* dc, CRect rect)
{
    OnDrawParentBackground(dc, rect);
    CSize size = GetCheckSize();
    int gap = CZynCommonTools::ScaleByDpi(4, this); // the focus frame lies between them
    // The box grows with a font more than one and a half times as high as the usual one. Heights
    // of -24 against -12 give a ratio of 2, so a box of 13 pixels becomes 13 * 2 - 2 = 24 and a
    // gap of 4 becomes 8. The absolute value is taken because lfHeight may have either sign.
    if (font && !s_bNoCheckBoxFontScaling && !expandoLook) {
        LOGFONT own{}, usual{};
        ::GetObjectW(font, sizeof own, &own);
        CZynCommonTools::GetDefaultGuiFont(this)->GetLogFont(&usual);
        const double ratio = usual.lfHeight ? std::fabs(double(own.lfHeight) / usual.lfHeight) : 1;
        if (ratio > 1.5) {
            size = CSize(int(size.cx * ratio) - 2, int(size.cy * ratio) - 2);
            gap = int(gap * ratio + 0.5);
        }
    }
    const DWORD style = GetStyle();
    CPoint place(textOnLeft ? rect.right - size.cx : rect.left, rect.top + (rect.Height() - size.cy) / 2);
    // BS_VCENTER is BS_TOP and BS_BOTTOM together, so it serves as the mask for both bits. With
    // neither or both set, the box stays centred as computed above.
    if (style & BS_MULTILINE) {
        if ((style & BS_VCENTER) == BS_BOTTOM)
            place.y = rect.bottom - size.cy;
        else if ((style & BS_VCENTER) == BS_TOP)
            place.y = rect.top;
    }
    const CRect box(place, size);
    const BOOL isEnabled = IsWindowEnabled(), isHot = hot && isEnabled, isDown = IsPressed();
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    {
        // Holds for the box alone. A flag that is already on stays on, even if this button isn't
        // on glass.
        CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, onGlass || CZynGdiPainter::m_bAlphaCorrect);
        if (expandoLook) {
            vm->DrawExpandoButton(dc, this, box, checkState, isHot, isDown, isEnabled);
        } else if (isCheckBox) {
            // An indeterminate box is drawn as state 2, whatever checkState says.
            const int check = isThreeState && indeterminate ? 2 : checkState;
            // The qualified name bypasses an override in the current manager and calls the base
            // class directly. An unthemed button tries that first and uses the manager's own
            // drawing only if it fails; a themed one goes to the manager at once.
            if (IsThemed() || !vm->CZynVisualManager::DrawThemedCheckBox(dc, box, isHot, check, isEnabled, isDown))
                vm->DrawCheckBox(dc, box, check, isHot, isDown, isEnabled);
        } else {
            // The dot already shows while the button is held down, before checkState changes.
            const BOOL isOn = checkState || isDown;
            if (IsThemed() || !vm->CZynVisualManager::DrawThemedRadioButton(dc, box, isHot, isOn, isEnabled, isDown))
                vm->DrawRadioButton(dc, box, isOn, isHot, isDown, isEnabled);
        }
    }
    if (textOnLeft)
        rect.right = box.left - gap;
    else
        rect.left = box.right + gap;
    return rect;
}

void CZynButton::TintThemedFace(CDC* dc, CRect rect, BOOL active)
{
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    CRgn face;
    // If the theme gives the shape of its face as a region, the tint is clipped to it. Attach
    // makes face the owner, which deletes the region at the end.
    if (HRGN region = vm->DrawPushButtonByTheme(dc, rect, this)) {
        face.Attach(region);
        dc->SelectClipRgn(&face);
    }
    CZynGdiPainter painter(*dc);
    if (tintFace) {
        const int margin = active ? 2 : onGlass ? 1 : 0;
        rect.DeflateRect(margin, margin);
        painter.HighlightRect(rect, active ? 20 : 50, NoColor, 0, faceColor);
    } else {
        COLORREF fill = faceColor;
        // Hot, checked or focused buttons get a shifted shade, while a pressed one keeps the plain
        // face colour. Very light colours are darkened, since lightening them would hardly show.
        if (active && !IsPressed())
            fill = CZynGdiPainter::IsVeryLightColor(fill) ? CZynGdiPainter::DarkerColor(fill, 0.1)
                                                          : CZynGdiPainter::LighterColor(fill, 0.3);
        rect.DeflateRect(2, 2);
        CSize corner = vm->GetRoundedCornerSize();
        if (corner != CSize(0, 0))
            painter.DrawRoundRect(rect, CSize(corner.cx - 1, corner.cy - 1), fill, NoColor);
        else
            painter.DrawRect(rect, fill, NoColor);
    }
    if (face.GetSafeHandle())
        dc->SelectClipRgn(nullptr);
}

// --- Face and border in the classic look

void CZynButton::OnFillBackground(CDC* dc, CRect rect)
{
    // Transparency wins over a face colour, which is then not painted at all.
    if (transparent) {
        OnDrawParentBackground(dc, rect);
    } else if (faceColor != NoColor) {
        CZynBrushSelector brush(*dc, faceColor);
        dc->PatBlt(rect.left, rect.top, rect.Width(), rect.Height(), PATCOPY);
    } else {
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    }
    if (IsChecked() && highlightChecked && !IsPressed())
        CZynGdiPainter(*dc).HighlightRect(rect);
}

void CZynButton::OnDrawBorder(CDC* dc, CRect& rect, UINT state)
{
    // Draws the classic border or has the system theme draw it, and leaves in rect the area for
    // the content.
    const CZynSystemInfo& info = SystemInfo();
    const int two = CZynCommonTools::ScaleByDpi(2, this);
    if (borderStyle == BorderNone) {
        rect.DeflateRect(two, two);
        return;
    }
    const bool isModern = HasVisualStylesManifest() && !noThemedTracking;
    const bool isDrawn = isModern && Theme().DrawPushButtonThemed(this, dc, rect, BOOL(state));
    bool hasLines = false;
    if (IsPressed() || (state & ODS_SELECTED) || IsChecked()) {
        if (!isDrawn) {
            dc->Draw3dRect(rect, info.m_clrBtnDkShadow, info.m_clrBtnHilite);
            if (borderStyle != BorderFlat) {
                rect.DeflateRect(1, 1);
                dc->Draw3dRect(rect, info.m_clrBtnShadow, info.m_clrBtnLight);
            }
            hasLines = true;
        }
        // Only left and top move, so centred content shifts by half the offset: with an offset of
        // 2, the middle of a span from 0 to 100 goes from 50 to 51. Where the modern look applies,
        // this happens only in high contrast.
        if (!isModern || info.IsHighContrastMode()) {
            rect.left += pressedOffset.cx;
            rect.top += pressedOffset.cy;
        }
    } else if (!isDrawn && (borderStyle != BorderFlat || hot)) {
        // A flat button gets one line, and only when hot. A semi-flat one has one line at rest and
        // a second when hot; a 3D one has both throughout.
        dc->Draw3dRect(rect, info.m_clrBtnHilite, info.m_clrBtnDkShadow);
        if (borderStyle == Border3D || (borderStyle == BorderSemiFlat && hot)) {
            rect.DeflateRect(1, 1);
            dc->Draw3dRect(rect, info.m_clrBtnLight, info.m_clrBtnShadow);
        }
        hasLines = true;
    }
    // A double border has already taken one pixel from rect, so one more puts the content just
    // inside it. A single line needs only this one.
    const int margin = hasLines ? 1 : two;
    rect.DeflateRect(margin, margin);
}

// --- Image, text, note and badge

CString CZynButton::GetCaption()
{
    CString text;
    if (showText) {
        GetWindowText(text);
        if (translate)
            GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel);
    }
    // The blank keeps OnDrawText from returning early on an empty text, which would leave the note
    // undrawn.
    if (text.IsEmpty() && !note.IsEmpty())
        text = u" ";
    if (!showMnemonics)
        CZynCommonTools::RemoveAmpersands(text, FALSE);
    // The format must take exactly one int. With " (%d)" and 5 seconds left, "Send" becomes "Send
    // (5)".
    if (m_nDisabledSeconds > 0 && !m_strCountdown.IsEmpty()) {
        CString seconds;
        seconds.Format(m_strCountdown, m_nDisabledSeconds);
        text = m_bCountdownAfterText ? text + seconds : seconds + text;
    }
    return text;
}

// Takes the image's place from the text's; empty without an image.
CRect CZynButton::PlaceImage(CRect area, CRect& text, BOOL hasText)
{
    const CSize size = GetImageSize();
    if (size.cx <= 0 || size.cy <= 0)
        return CRect(0, 0, 0, 0);
    const int H = GetHorizontalMargin(), V = GetVerticalMargin();
    // Without text the image has the whole area to itself and is centred in it. Otherwise the
    // branches split off a strip for it; callers pass text as a copy of area.
    if (hasText || isCommandLink) {
        if (imageOnTop) {
            area.bottom = area.top + V + size.cy;
            text.top = area.bottom;
            text.bottom -= V;
        } else if (imageOnRight) {
            text.right -= size.cx + H / 2;
            area = CRect(text.right, area.top, area.right - H / 2, area.bottom);
        } else {
            // With an area from 0 to 100, an image 16 wide and H = 10, the text starts at 21 and
            // the image takes 5 to 21.
            text.left += size.cx + H / 2;
            area = CRect(area.left + H / 2, area.top, text.left, area.bottom);
        }
        // Beside a caption with a note the image starts near the top. Measuring places it there
        // too, so that the result doesn't depend on the present height of the window.
        if (isCommandLink && hasText) {
            area.top = !note.IsEmpty() || m_bMeasuring ? area.top + (IsCompactCommandLink() ? V / 2 : V)
                                                       : area.CenterPoint().y - size.cy / 2;
            area.bottom = area.top + size.cy + V;
        }
    }
    // An image larger than its area gives negative offsets and sticks out on both sides: 32 pixels
    // in 24 give -4. The overflow settings turn that into 0, so it sticks out only at the far end.
    int x = (area.Width() - size.cx) / 2, y = (area.Height() - size.cy) / 2;
    if (x < 0 && IsImageOverflowLeftAligned())
        x = 0;
    if (y < 0 && IsImageOverflowTopAligned())
        y = 0;
    return CRect(CPoint(area.left + x, area.top + y), size);
}

COLORREF CZynButton::GetContentColor(UINT state)
{
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    // The first match wins: disabled, command link, the button's own hot and normal colours, and
    // only then what the theme says.
    if ((state & ODS_DISABLED) && greyDisabled)
        return IsThemed() ? vm->GetDisabledTextColor() : ::GetSysColor(COLOR_GRAYTEXT);
    if (isCommandLink)
        return vm->GetLinkButtonColor(this, hot, pushed);
    if (hot && textColorHot != NoColor)
        return textColorHot;
    if (textColor != NoColor)
        return textColor;
    if (IsThemed() && IsPushButton() && borderStyle == BorderSemiFlat && !hot && !IsChecked())
        return vm->GetDialogTextColor(GetParent());
    if (m_clrThemeText != NoColor)
        return m_clrThemeText;
    // Check boxes and radio buttons have their text on the dialog's ground, not on a face, so the
    // dialog's text colour applies.
    return !IsPushButton() && IsThemed() ? vm->GetDialogTextColor(GetParent()) : SystemInfo().m_clrBtnText;
}

void CZynButton::OnDrawContent(CDC* dc, CRect rect, UINT state)
{
    contentBottom = rect.top;
    const CString text = GetCaption();
    // PlaceImage cuts the image's share out of textRect; rect itself stays whole for the badge and
    // for contentBottom.
    CRect textRect = rect;
    const CRect image = PlaceImage(rect, textRect, !text.IsEmpty());
    const HFONT oldFont = SelectFont(dc);
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    const int H = GetHorizontalMargin(), V = GetVerticalMargin();
    const DWORD style = GetStyle();

    UINT format = DT_END_ELLIPSIS;
    bool aligns = true;
    if (!IsPushButton() && !(style & BS_MULTILINE)) {
        format |= DT_SINGLELINE | DT_VCENTER | GetAlignFormat(textAlign);
        aligns = false;
    } else if ((style & BS_MULTILINE) && note.IsEmpty()) {
        format |= DT_WORDBREAK;
        if (IsPushButton())
            textRect.DeflateRect(V / 2, V / 2);
        // DrawText centres vertically only single lines, so a wrapped block is measured and its
        // top moved. In 60 pixels a block of 26 leaves 34 free: 17 above it when centred, 34 at
        // the bottom. A block that is too high starts at the top.
        CRect block = textRect;
        dc->DrawText(text, block, DT_CALCRECT | DT_WORDBREAK);
        const DWORD vertical = style & BS_VCENTER;
        const int free = std::max<int>(0, textRect.Height() - block.Height());
        textRect.top += vertical == BS_TOP ? 0 : vertical == BS_BOTTOM ? free : free / 2;
    } else if (text.Find(u'\n') < 0 || !note.IsEmpty()) {
        format |= DT_SINGLELINE | DT_VCENTER;
    } else {
        textRect.DeflateRect(0, V / 2);
    }
    if (aligns) {
        format |= GetAlignFormat(textAlign);
        if (IsPushButton() && textAlign == AlignLeft)
            textRect.left += H / 2;
        else if (IsPushButton() && textAlign == AlignRight)
            textRect.right -= H / 2;
    }
    if (GetExStyle() & WS_EX_LAYOUTRTL)
        format |= DT_RTLREADING;

    // Whether the text is cut off can be told only here, where the font is selected and the final
    // width is known; OnSize just asks for the test. Ampersands are removed first, as they would
    // count in the width. Wrapped text is never taken as cut off.
    if (fullTextTooltip && m_bFullTextTooltipPending) {
        m_bFullTextTooltipPending = FALSE;
        CString plain = text;
        CZynCommonTools::RemoveAmpersands(plain);
        const bool isCut = (format & DT_SINGLELINE) && dc->GetTextExtent(plain).cx > textRect.Width();
        SetTooltip(isCut ? LPCTSTR(plain) : nullptr);
    }

    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    const COLORREF color = GetContentColor(state);
    const COLORREF oldColor = dc->GetTextColor();
    // The classic disabled look: a light copy one pixel to the right and below, then the grey text
    // over it.
    if ((state & ODS_DISABLED) && greyDisabled && !onGlass && note.IsEmpty() && !m_bMeasuring &&
        vm->UseClassicButtonLook() && !SystemInfo().IsHighContrastMode()) {
        dc->SetTextColor(SystemInfo().m_clrBtnHilite);
        CRect shadow = textRect;
        shadow.OffsetRect(1, 1);
        OnDrawText(dc, shadow, text, format, state);
        // The shadow pass has moved contentBottom too, and its extra pixel would survive the later
        // maximum.
        contentBottom = rect.top;
    }
    dc->SetTextColor(color);
    // A colour set on the button itself is kept as it is; only colours from the theme or system
    // are adjusted for readability.
    const bool isOwn = color == textColor || color == textColorHot;
    if ((IsThemed() || isCommandLink) && !onGlass && !m_bMeasuring && !isOwn)
        KeepTextReadable(dc, textRect, !((state & ODS_DISABLED) && greyDisabled));
    currentTextColor = color;
    OnDrawText(dc, textRect, text, format, state);
    if (!image.IsRectEmpty()) {
        if (!m_bMeasuring)
            OnDrawImage(dc, image, state);
        // Counted while measuring as well, since the image may reach lower than the text.
        contentBottom = std::max<int>(contentBottom, image.bottom);
    }
    ::SelectObject(*dc, oldFont);
    dc->SetTextColor(oldColor);
    dc->SetBkMode(oldMode);

    if (badgeNumber > 0 && IsPushButton() && !m_bMeasuring) {
        const CSize size = vm->GetBadgeSize(rect.Size());
        OnDrawBadge(dc, CZynCommonTools::AlignRect(rect, size, CZynCommonTools::AlignRight, CZynCommonTools::AlignNear),
                    badgeNumber, badgeColor);
    }
}

void CZynButton::OnDrawBadge(CDC* dc, CRect rect, int number, COLORREF color)
{
    Theme().DrawBadge(dc, rect, number, color);
}

void CZynButton::OnDrawText(CDC* dc, CRect rect, const CString& text, UINT format, UINT state)
{
    if (text.IsEmpty())
        return;
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    const bool isDisabled = (state & ODS_DISABLED) && greyDisabled;
    // While measuring, text is dropped here and nowhere else, so the layout around it runs the
    // same in both cases. Text on glass goes through the manager, because plain GDI text doesn't
    // set the alpha channel.
    auto draw = [&](const CString& what, CRect where, UINT how, COLORREF glassColor) {
        if (m_bMeasuring)
            return;
        if (onGlass)
            vm->DrawControlText(dc, what, where, how, 6, glassColor);
        else
            dc->DrawText(what, where, how);
    };
    const COLORREF glassColor = isDisabled ? ::GetSysColor(COLOR_GRAYTEXT) : SystemInfo().m_clrBarText;
    if (note.IsEmpty() && !isCommandLink) {
        draw(text, rect, format, glassColor);
        contentBottom = std::max<int>(contentBottom, rect.top + dc->GetTextExtent(text).cy);
        return;
    }

    const int two = CZynCommonTools::ScaleByDpi(2, this);
    CRect caption = rect;
    {
        CFont* large = IsCompactCommandLink() ? CZynCommonTools::GetMediumFont(this, TRUE)
                                              : CZynCommonTools::GetLargeFont(this, TRUE);
        // The large font lasts only to the end of this block; the note is measured and drawn with
        // the font selected before.
        CZynFontSelector font(*dc, large);
        if (isCommandLink) {
            caption.right -= two;
            // A link's caption may wrap, so the single-line flags must go. Its measured height
            // decides where the note begins.
            format = (format & ~UINT(DT_SINGLELINE | DT_VCENTER)) | DT_WORDBREAK;
            CRect measured = caption;
            dc->DrawText(text, measured, format | DT_CALCRECT);
            caption.bottom = caption.top + measured.Height();
            // A lone caption is centred, rounding up: 21 pixels in 48 move down by 14. Measuring
            // leaves it at the top, so that contentBottom gives the height really needed.
            if (note.IsEmpty() && rect.Height() < 100 && !m_bMeasuring)
                caption.OffsetRect(0, std::max<int>(0, (rect.Height() - measured.Height() + 1) / 2));
        } else {
            caption.bottom = caption.top + dc->GetTextExtent(text).cy;
            format &= ~UINT(DT_VCENTER);
        }
        draw(text, caption, format, glassColor);
    }
    contentBottom = std::max<int>(contentBottom, caption.bottom);
    if (note.IsEmpty())
        return;

    CString noteText = note;
    if (translate)
        GetUILanguageManager()->TranslateString(noteText, CZynUILanguageManager::MessageString);
    CRect place(rect.left, caption.bottom + GetVerticalMargin(), rect.right - two,
                rect.bottom - CZynCommonTools::ScaleByDpi(4, this));
    // Ampersands in a note are plain characters, not mnemonics.
    format = (format & ~UINT(DT_SINGLELINE)) | DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS;
    COLORREF color = NoColor;
    if (!isCommandLink && textColor == NoColor && IsThemed()) {
        color = vm->GetControlAccentColor(this);
        if (color == UnsetColor)
            color = NoColor;
    }
    CZynTextColorSelector noteColor(*dc, color);
    CRect measured = place;
    // Measured without the ellipsis, so contentBottom counts the whole note even where place is
    // too low for it. With a caption ending at 30, a margin of 5 and a note of 45, it becomes 80.
    dc->DrawText(noteText, measured, (format & ~UINT(DT_END_ELLIPSIS)) | DT_CALCRECT);
    draw(noteText, place, format, glassColor);
    contentBottom += measured.Height() + GetVerticalMargin();
}

void CZynButton::OnDrawImage(CDC* dc, CRect rect, UINT state)
{
    const bool isDisabled = (state & ODS_DISABLED) && greyDisabled, isDown = IsPressed();
    // A glyph takes precedence; the image strips aren't looked at while one is set.
    if (m_nGlyph >= 0) {
        int variant = m_nVariant;
        if (variant == ThemedGlyph)
            variant = isDisabled && !IsThemed()
                          ? int(CZynGlyphImages::LightGray)
                          : CZynVisualManager::GetInstance()->GetButtonGlyphState(this, isDisabled);
        // Plain black or white isn't seen on all buttons of all themes.
        if (variant == CZynGlyphImages::Own2 || variant == CZynGlyphImages::White)
            variant = CZynGlyphImages::VariantForBackground(GroundColor(dc, rect.CenterPoint()));
        // A negative variant means "not set" and leaves the one found so far. A pressed glyph
        // therefore falls back to the hot variant, then to the normal one. Variants chosen here
        // replace the one matched to the background above.
        auto choose = [&](int wanted) {
            if (wanted < 0)
                return false;
            variant = wanted;
            return true;
        };
        if (isDisabled)
            choose(m_nVariantDisabled);
        else if (isDown)
            choose(m_nVariantPressed) || choose(m_nVariantHot);
        else if (hot || (state & ODS_FOCUS))
            choose(m_nVariantHot);
        CZynGlyphImages::DrawCentered(dc, isDisabled && m_nGlyphDisabled >= 0 ? m_nGlyphDisabled : m_nGlyph, rect,
                                      variant);
        return;
    }

    // A missing image for a state falls back to the normal one of the same set, so the result may
    // be an empty strip.
    auto pick = [&](Images& images) {
        if (isDisabled && images.disabled.GetCount() > 0)
            return &images.disabled;
        if (!isDisabled && pushed && images.pressed.GetCount() > 0)
            return &images.pressed;
        if (!isDisabled && hot && images.hot.GetCount() > 0)
            return &images.hot;
        return &images.normal;
    };
    CZynImageStrip* strip = pick(m_images[0]);
    // The checked set wins as soon as it has something to show: its normal image is used even if
    // the unchecked set has a hot one.
    if (IsChecked() && pick(m_images[1])->GetCount() > 0)
        strip = pick(m_images[1]);
    if (strip->GetCount() == 0)
        return;
    const int effect = imageEffect && !isCommandLink && m_nStandardIcon == 0
                           ? Theme().GetPushButtonImageEffect(this, hot, pushed, IsChecked())
                           : CZynImageStrip::SvgAsIs;
    CZynImageDrawState ds;
    if (strip->PrepareDraw(ds, rect.Size())) {
        const BOOL fade = isDisabled && strip != &m_images[0].disabled && strip != &m_images[1].disabled;
        strip->Draw(dc, rect.TopLeft(), 0, {.disabled = fade, .svgMode = effect});
        strip->EndDraw(ds);
    }
}

void CZynButton::OnDrawTooltipImage(CDC* dc, CRect rect)
{
    // Shows the image as at rest: unchecked, neither hot nor pressed, without effect. The state of
    // 0 keeps it from looking disabled too.
    CZynValueScope check(checkState, BST_UNCHECKED), noHot(hot, FALSE), noPush(pushed, FALSE),
        plain(imageEffect, FALSE);
    OnDrawImage(dc, rect, 0);
}

// --- The mark of the focus

CRect CZynButton::GetCheckTextRect(CDC* dc, CRect rect)
{
    // Works out again where OnDrawContent puts the text of a check box, so changes to alignment or
    // margins there must be made here as well.
    const CString text = GetCaption();
    const int H = GetHorizontalMargin();
    const HFONT oldFont = SelectFont(dc);
    CRect block = rect;
    dc->DrawText(text, block, DT_CALCRECT | (GetStyle() & BS_MULTILINE ? DT_WORDBREAK : DT_SINGLELINE));
    CSize size = block.Size();
    ::SelectObject(*dc, oldFont);
    // The image counts as part of the block: a text of 60, an image of 16 and H = 10 give 81,
    // limited to the width of rect.
    if (const int image = GetImageSize().cx)
        size.cx += image + H / 2;
    size.cx = std::min<int>(size.cx, rect.Width());
    const int x = textAlign == AlignRight    ? rect.right - size.cx
                  : textAlign == AlignCenter ? rect.left + (rect.Width() - size.cx) / 2
                                             : rect.left;
    const DWORD vertical = GetStyle() & BS_MULTILINE ? GetStyle() & BS_VCENTER : 0;
    const int y = vertical == BS_TOP      ? rect.top
                  : vertical == BS_BOTTOM ? rect.bottom - size.cy
                                          : rect.top + (rect.Height() - size.cy) / 2;
    CRect area(CPoint(x, y), size);
    // Keeps the dots off the letters; the client area then limits the frame, which could otherwise
    // reach beyond the window.
    area.InflateRect(2, 1);
    CRect client;
    GetClientRect(client);
    area.IntersectRect(area, client);
    return area;
}

void CZynButton::OnDrawFocusRect(CDC* dc, CRect rect)
{
    CZynGdiPainter painter(*dc);
    if (!IsPushButton()) {
        painter.DrawDottedRect(GetCheckTextRect(dc, rect),
                               currentTextColor != NoColor ? currentTextColor : SystemInfo().m_clrBtnText);
        return;
    }
    if (IsThemed() && !isCommandLink && borderStyle != BorderNone && !Theme().ShowButtonFocusRect(this))
        return;
    rect.DeflateRect(1, 1);
    if (onGlass) {
        painter.DrawDottedRect(rect, RGB(0x7F, 0x7F, 0x7F));
        return;
    }
    // In the classic look the frame lies one pixel further in, and a line in the face colour is
    // laid under it first.
    if (!HasVisualStylesManifest() || noThemedTracking) {
        rect.DeflateRect(1, 1);
        const COLORREF face = faceColor != NoColor ? faceColor : SystemInfo().m_clrBtnFace;
        dc->Draw3dRect(rect, face, face);
    }
    // DrawFocusRect inverts with a pattern that depends on the DC's text and background colours.
    // Black and white make it independent of the caption's colour.
    CZynTextColorSelector colors(*dc, RGB(0, 0, 0), RGB(255, 255, 255));
    dc->DrawFocusRect(rect);
}

void CZynButton::OnSize(UINT type, int cx, int cy)
{
    // The test for cut-off text waits for the next OnDrawContent, which has the DC and font it
    // needs. Until then -1 marks contentBottom as unknown.
    m_bFullTextTooltipPending = TRUE;
    contentBottom = -1; // texts break elsewhere
    CButton::OnSize(type, cx, cy);
}
