#include "description/ZynWinUITilesInfo.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"

// --- Elements

void CZynWinUIBaseInfo::Fields(TagFields& fields)
{
    fields.Text(u"RTC_NAME", m_strClassName);
    fields.Text(u"TEXT_NAME", m_strName);
    fields.Text(u"TOOLTIP", m_strToolTip);
    fields.Text(u"DESCRIPTION", m_strDescription);
    fields.Bool(u"VISIBLE", m_bVisible, TRUE);
    fields.Color(u"TEXT_BRUSH", m_textColor);
    if (fields.IsReading() || !m_strViewClassName.IsEmpty()) {
        fields.Block(u"VIEW", [this](TagFields& view) {
            view.Text(u"RTC_NAME", m_strViewClassName);
            view.UInt(u"ID_VIEW", m_nViewId);
            view.Text(u"TEXT_VIEW", m_strViewText);
        });
    }
    fields.Markup(u"CUSTOM_PROPS", m_strCustomProps);
}

void CZynWinUITilesCaptionButtonInfo::Fields(TagFields& fields)
{
    CZynWinUIBaseInfo::Fields(fields);
    fields.UInt(u"ID_CMD", m_nCommandId);
    fields.Text(u"TEXT_DESCRIPTION", m_strText);
    fields.Block(u"IMAGE", [this](TagFields& image) { m_image.Fields(image); });
}

void CZynWinUITilesGroupCaptionInfo::Fields(TagFields& fields)
{
    CZynWinUIBaseInfo::Fields(fields);
    fields.Int(u"GROUP", m_nGroup, -1);
    fields.Bool(u"CLICKABLE", m_bClickable);
    fields.Brush(u"FILL_BRUSH", m_brFill, FALSE);
    fields.Brush(u"FILL_OUTLINE", m_brOutline, FALSE);
}

void CZynWinUITileInfo::Fields(TagFields& fields)
{
    CZynWinUIBaseInfo::Fields(fields);
    fields.Text(u"TEXT_HEADER", m_strHeader);
    fields.Text(u"TEXT", m_strText);
    fields.Int(u"BADGE_GLYPH", m_nBadgeGlyph, -1, -1, 9);
    fields.Int(u"BADGE_NUMBER", m_nBadgeNumber, -1);
    fields.Int(u"BADGE_CUSTOM_NUMBER", m_nCustomBadge, -1);
    fields.Int(u"GROUP", m_nGroup);
    fields.Int(u"IMPORTANCE", m_nImportance);
    fields.Int(u"TYLE_TYPE", m_nKind, 0, 0, 2);
    fields.Double(u"BORDER_WIDTH", m_dblBorderWidth, 2);
    fields.Block(u"IMAGE", [this](TagFields& image) { m_image.Fields(image); });
    fields.Bool(u"IMAGE_STRETCH", m_bStretchImage);
    fields.Brush(u"FILL_BRUSH", m_brFill, FALSE);
    fields.Color(u"FILL_OUTLINE", m_borderColor);
}

// --- All of them

CZynWinUITilesInfo::CZynWinUITilesInfo() : CZynVisualElementInfo(u"WinUITiles"), m_szSquare(GetDefaultSquareSize()) {}

// Without the desktop's scale, as tiles hold it.
CZynSize CZynWinUITilesInfo::GetDefaultSquareSize()
{
    LOGFONT font;
    SystemInfo().m_fontRegular.GetLogFont(&font);
    const double height = std::abs(font.lfHeight) * 96.0 / CZynCommonTools::GetSystemDpi();
    return {height * 12 + 10, height * 10 + 10};
}

void CZynWinUITilesInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    const CZynSize square = GetDefaultSquareSize();
    const auto createNew = []<class Info>(std::vector<std::unique_ptr<Info>>&) {
        return [](TagFields&) { return std::make_unique<Info>(); };
    };
    fields.Bool(u"HORIZONTAL_LAYOUT", m_bHorizontal, TRUE);
    fields.Bool(u"ROUNDED_SHAPES", m_bRounded);
    fields.Double(u"ROUNDED_RADIUS", m_dblRadius, 20);
    fields.Double(u"MARGIN_HORZ", m_dblHorzMargin, 10);
    fields.Double(u"MARGIN_VERT", m_dblVertMargin, 10);
    fields.Double(u"SQUARE_WIDTH", m_szSquare.cx, square.cx);
    fields.Double(u"SQUARE_HEIGHT", m_szSquare.cy, square.cy);
    fields.Text(u"CAPTION", m_strCaption);
    fields.Double(u"CAPTION_HEIGHT", m_dblCaptionHeight);
    fields.Brush(u"FILL_BRUSH", m_brFill);
    fields.Color(u"CAPTION_BRUSH", m_captionColor, CZynColor(1, 1, 1));
    fields.Bool(u"TILES_DND", m_bDragDrop);
    fields.Block(u"BADGE_CUSTOM_IMAGE", [this](TagFields& image) { m_customBadges.Fields(image); });
    fields.Objects(u"CAPTION_BUTTONS", u"CAPTION_BUTTON", m_buttons, createNew(m_buttons), FALSE);
    fields.Objects(u"GROUP_CAPTIONS", u"GROUP_CAPTION", m_groupCaptions, createNew(m_groupCaptions), FALSE);
    fields.Objects(u"TILES", u"TILE", m_tiles, createNew(m_tiles), FALSE);
}
