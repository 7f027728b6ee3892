#pragma once
// Every message that the library registers, under its name. The numbers are known before main.

#include "platform/platform.h"

// What they mean and carry stands at the windows that send them, but for the first ones, which all windows share.

// Posted by a window to itself: lay out again for the new resolution.
extern const UINT ZYLM_POSTDPICHANGED;
// Asked before a control is drawn with rounded corners; not 0 allows it.
extern const UINT ZYLM_ROUNDED_CORNERS_ALLOWED;
// lParam points to the colour of the border; TRUE when it was set.
extern const UINT ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR;
// Not 0: the control is shown as active.
extern const UINT ZYLM_IS_CONTROL_ACTIVE;
// lParam points to the scale of the ribbon's images, a double.
extern const UINT ZYLM_ONSETRIBBONIMAGESCALE;
// wParam a device context, lParam a child's window; not 0: the parent painted it.
extern const UINT ZYLM_ONERASECHILDCONTROLBACKGROUND;
// The fonts of the system record are new.
extern const UINT ZYLM_ONGLOBALFONTSCHANGED;
// wParam: the desktop is dark now; not 0: the application has dealt with it.
extern const UINT ZYLM_ONWINDOWSAPPMODECHANGED;
// wParam the wanted type; 0 keeps it, 1 to 3 choose another, any other answer refuses.
extern const UINT ZYLM_GETWINDOWCORNERTYPE;
// Another theme draws from now on.
extern const UINT ZYLM_CHANGEVISUALMANAGER;
// wParam: the control draws through the visual manager.
extern const UINT ZYLM_ONSETCONTROLVMMODE;
// wParam: the control lies on glass.
extern const UINT ZYLM_ONSETCONTROLAERO;
// wParam a colour, lParam points to its name; not 0: the name was changed.
extern const UINT ZYLM_GETCOLORTOOLTIP;

extern const UINT ZYLM_AFTER_CHANGE_UI_LANGUAGE;
extern const UINT ZYLM_APPBAR_CALLBACK;
extern const UINT ZYLM_CALENDAR_ON_MONTHCHANGED;
extern const UINT ZYLM_CALENDAR_ON_SELCHANGED;
extern const UINT ZYLM_CHANGE_TAB_SELECTION;
extern const UINT ZYLM_CLOSEFINDREPLACEDLG;
extern const UINT ZYLM_CONTAINER_BEFORE_OBJECT_MOVE;
extern const UINT ZYLM_CONTAINER_OBJECT_MOVED;
extern const UINT ZYLM_CONTAINER_SCALE_CHANGED;
extern const UINT ZYLM_CONTAINER_SELCHANGED;
extern const UINT ZYLM_DIAGRAM_BEGININPLACEEDIT;
extern const UINT ZYLM_DIAGRAM_ENDINPLACEEDIT;
extern const UINT ZYLM_DIAGRAM_ITEM_CHANGED;
extern const UINT ZYLM_DIAGRAM_POS_SIZE_CHANGED;
extern const UINT ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST;
extern const UINT ZYLM_ENABLECONTROLTRANSLATION;
extern const UINT ZYLM_ENABLE_TEMP_DISABLED_BTN;
extern const UINT ZYLM_GANTT_CHART_CLICK;
extern const UINT ZYLM_GANTT_CHART_DBLCLICK;
extern const UINT ZYLM_GANTT_CHART_ITEM_RESIZING;
extern const UINT ZYLM_GANTT_CONTROL_CREATE_CHART;
extern const UINT ZYLM_GANTT_CONTROL_CREATE_GRID;
extern const UINT ZYLM_GANTT_CTRL_READITEMFROMGRID;
extern const UINT ZYLM_GANTT_CTRL_WRITEITEMTOGRID;
extern const UINT ZYLM_GANTT_HEADER_CLICK;
extern const UINT ZYLM_GANTT_HEADER_DBLCLICK;
extern const UINT ZYLM_GANTT_ITEM_CLICK;
extern const UINT ZYLM_GANTT_ITEM_DBLCLICK;
extern const UINT ZYLM_GANTT_ITEM_MOVING;
extern const UINT ZYLM_GANTT_SCALE_CHANGED;
extern const UINT ZYLM_GANTT_SCALE_CHANGING;
extern const UINT ZYLM_GETDRAGBOUNDS;
extern const UINT ZYLM_GET_TOOLTIP_IMAGE_SIZE;
extern const UINT ZYLM_GRID_ADJUST_LAYOUT;
extern const UINT ZYLM_GRID_BEGINDRAG;
extern const UINT ZYLM_GRID_COLUMN_BTN_CLICK;
extern const UINT ZYLM_GRID_COLUMN_CLICK;
extern const UINT ZYLM_GRID_FILTERBAR_CHANGED;
extern const UINT ZYLM_GRID_FIND_RESULT;
extern const UINT ZYLM_GRID_HEADERCHECKBOX_CLICK;
extern const UINT ZYLM_GRID_HEADER_CHANGED;
extern const UINT ZYLM_GRID_ITEM_BEGININPLACEEDIT;
extern const UINT ZYLM_GRID_ITEM_CHANGED;
extern const UINT ZYLM_GRID_ITEM_COMMAND_CLICK;
extern const UINT ZYLM_GRID_ITEM_DBLCLICK;
extern const UINT ZYLM_GRID_ITEM_ENDINPLACEEDIT;
extern const UINT ZYLM_GRID_ITEM_LINK_CLICK;
extern const UINT ZYLM_GRID_ON_HIDE_COLUMNCHOOSER;
extern const UINT ZYLM_GRID_ROW_CHECKBOX_CLICK;
extern const UINT ZYLM_GRID_SCALE_CHANGED;
extern const UINT ZYLM_GRID_SEL_CHANGED;
extern const UINT ZYLM_INFOBOX_LINK_CLICKED;
extern const UINT ZYLM_MDI_TOP_LEVEL_FRAME_CHANGED;
extern const UINT ZYLM_NEW_TAB;
extern const UINT ZYLM_NM_GANTT_LINKADDED;
extern const UINT ZYLM_NM_GANTT_LINKREMOVED;
extern const UINT ZYLM_NM_GANTT_STORAGECHANGED;
extern const UINT ZYLM_ONAFTERUPDATECAPTION;
extern const UINT ZYLM_ONCCONTEXTHELPMODE;
extern const UINT ZYLM_ONCHANGEUNDERLINE;
extern const UINT ZYLM_ONCHANGE_ACTIVE_TAB;
extern const UINT ZYLM_ONCLICKINFOTIP;
extern const UINT ZYLM_ONDRAWCUSTOMINFOTIP;
extern const UINT ZYLM_ONDRAWNCSPECIALAREA;
extern const UINT ZYLM_ONGETGESTURECONFIG;
extern const UINT ZYLM_ONPROCESSKEYBOARDACCELERATOR;
extern const UINT ZYLM_ONSETCONTROBACKSTAGEMMODE;
extern const UINT ZYLM_ONUPDATECAPTION;
extern const UINT ZYLM_ONUPDATESVGICON;
extern const UINT ZYLM_ON_ACTIVATE_MDI_TEAR_OFF_FRAME;
extern const UINT ZYLM_ON_AFTER_TASKBAR_ACTIVATE;
extern const UINT ZYLM_ON_BEFORE_ASSIGN_RIBBON_KEY;
extern const UINT ZYLM_ON_BEFORE_RIBBON_BACKSTAGE_VIEW;
extern const UINT ZYLM_ON_BEFORE_RIBBON_MAIN_PANEL;
extern const UINT ZYLM_ON_BEFORE_SHOW_PALETTE_CONTEXTMENU;
extern const UINT ZYLM_ON_BEFORE_SHOW_RIBBON_ITEM_MENU;
extern const UINT ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST;
extern const UINT ZYLM_ON_BEFORE_TOGGLE_RIBBON_MINIMIZE_STATE;
extern const UINT ZYLM_ON_CANCELTABMOVE;
extern const UINT ZYLM_ON_CHANGE_BACKSTAGE_PROP_HIGHLIGHTING;
extern const UINT ZYLM_ON_CHANGE_RIBBON_CATEGORY;
extern const UINT ZYLM_ON_CHANGING_ACTIVE_TAB;
extern const UINT ZYLM_ON_CHART_AFTER_BEGIN_3DDRAW;
extern const UINT ZYLM_ON_CHART_AFTER_DRAW;
extern const UINT ZYLM_ON_CHART_AFTER_RECALC_LAYOUT;
extern const UINT ZYLM_ON_CHART_AXIS_SCROLLED;
extern const UINT ZYLM_ON_CHART_AXIS_ZOOMED;
extern const UINT ZYLM_ON_CHART_BEFORE_END_3DDRAW;
extern const UINT ZYLM_ON_CHART_LEGEND_AFTER_DRAW;
extern const UINT ZYLM_ON_CHART_LEGEND_CONTENT_CREATED;
extern const UINT ZYLM_ON_CHART_LEGEND_MOUSE_DOWN;
extern const UINT ZYLM_ON_CHART_LEGEND_MOUSE_UP;
extern const UINT ZYLM_ON_CHART_MOUSE_DOWN;
extern const UINT ZYLM_ON_CHART_MOUSE_TRACK;
extern const UINT ZYLM_ON_CHART_MOUSE_UP;
extern const UINT ZYLM_ON_CLICK_CAPTIONBAR_HYPERLINK;
extern const UINT ZYLM_ON_CLICK_LISTBOX_PIN;
extern const UINT ZYLM_ON_CLICK_TAG_CLOUD;
extern const UINT ZYLM_ON_CLICK_TREEMAP_NODE;
extern const UINT ZYLM_ON_CLICK_WINUI_CAPTION_BUTTON;
extern const UINT ZYLM_ON_CLICK_WINUI_GROUP_CAPTION;
extern const UINT ZYLM_ON_CLICK_WINUI_NAV_BACK_BUTTON;
extern const UINT ZYLM_ON_CLICK_WINUI_UI_TILE;
extern const UINT ZYLM_ON_CLOSEPOPUPWINDOW;
extern const UINT ZYLM_ON_CLOSE_WINUI_VIEW;
extern const UINT ZYLM_ON_CONTROLBAR_DPI_CHANGED;
extern const UINT ZYLM_ON_CREATE_WINUI_VIEW;
extern const UINT ZYLM_ON_DRAGCOMPLETE;
extern const UINT ZYLM_ON_DRAW_SCROLLBAR;
extern const UINT ZYLM_ON_DRAW_TOOLTIP_IMAGE;
extern const UINT ZYLM_ON_EDITCHANGE;
extern const UINT ZYLM_ON_EDITSCALECHANGED;
extern const UINT ZYLM_ON_ERASE_COMPACT_SCROLLBAR;
extern const UINT ZYLM_ON_GAUGE_CANCEL_TRACK;
extern const UINT ZYLM_ON_GAUGE_CLICK;
extern const UINT ZYLM_ON_GAUGE_FINISH_TRACK;
extern const UINT ZYLM_ON_GAUGE_SCROLL_FINISHED;
extern const UINT ZYLM_ON_GAUGE_START_TRACK;
extern const UINT ZYLM_ON_GAUGE_TRACK;
extern const UINT ZYLM_ON_GET_RIBBON_COMMANDS_MENU_CUSTOM_ITEMS;
extern const UINT ZYLM_ON_GET_TAB_TOOLTIP;
extern const UINT ZYLM_ON_HIGHLIGHTRATING;
extern const UINT ZYLM_ON_HIGHLIGHT_RIBBON_LIST_ITEM;
extern const UINT ZYLM_ON_HSCROLL;
extern const UINT ZYLM_ON_MODIFIEDCHANGE;
extern const UINT ZYLM_ON_MOVETABCOMPLETE;
extern const UINT ZYLM_ON_MOVETOTABGROUP;
extern const UINT ZYLM_ON_MOVE_DOCK_BAR;
extern const UINT ZYLM_ON_MOVE_TAB;
extern const UINT ZYLM_ON_PREPARE_TASKBAR_PREVIEW;
extern const UINT ZYLM_ON_PRESS_CLOSE_BUTTON;
extern const UINT ZYLM_ON_RENAME_TAB;
extern const UINT ZYLM_ON_RIBBON_CUSTOMIZE;
extern const UINT ZYLM_ON_SELECT_UNDO_ACTIONS;
extern const UINT ZYLM_ON_SWAP_TABS;
extern const UINT ZYLM_ON_TABGROUPMOUSEMOVE;
extern const UINT ZYLM_ON_TOGGLE_RIBBON_MINIMIZE_STATE;
extern const UINT ZYLM_ON_UPDATE_QAT_ITEMS;
extern const UINT ZYLM_OPEN_PINNED_FILE;
extern const UINT ZYLM_POSTADJUSTLAYOUT;
extern const UINT ZYLM_POSTRECALCLAYOUT;
extern const UINT ZYLM_POSTREDRAW;
extern const UINT ZYLM_POSTSETPREVIEWFRAME;
extern const UINT ZYLM_POST_ACTIVATE_MDI_TEAR_OFF_FRAME;
extern const UINT ZYLM_PRECLOSEFINDREPLACEDLG;
extern const UINT ZYLM_PRECLOSEFRAME;
extern const UINT ZYLM_REACTIVATE_DETACHED_FRAME;
extern const UINT ZYLM_REDRAW_SCROLLBAR;
extern const UINT ZYLM_RESET_DETACHED_FRAME;
extern const UINT ZYLM_RIBBONEDIT_ON_FILL_AUTOCOMPLETE_LIST;
extern const UINT ZYLM_SCROLLONCHANGEFOCUS;
extern const UINT ZYLM_SYNC_FRAME_OPTIONS;
extern const UINT ZYLM_UPDATETOOLTIPS;

// To a bar's frame, wParam the bar, lParam the point on the screen; not 0: the frame's own menu may open.
extern const UINT ZYLTOOLBAR_POPUPMENU;
// wParam the resource whose buttons a bar (lParam) has again; the owner may put others in their place.
extern const UINT ZYLTOOLBAR_RESETTOOLBAR;
// wParam the resource of a menu that is rebuilt.
extern const UINT ZYLTOOLBAR_RESETMENU;
extern const UINT ZYLTOOLBAR_RESETCONTEXTMENU; // wParam its id
extern const UINT ZYLTOOLBAR_RESETKEYBAORD;
extern const UINT ZYLTOOLBAR_RESETRPROMPT; // asks the user whether to reset the bar
extern const UINT ZYLTOOLBAR_CUSTOMIZE;    // the customization dialog is to open
extern const UINT ZYLTOOLBAR_CUSTOMIZEHELP;
extern const UINT ZYLTOOLBAR_CREATE; // lParam the name of a new bar; the answer is the bar
extern const UINT ZYLTOOLBAR_DELETE; // lParam the bar; not 0 allows it
extern const UINT ZYLTOOLBAR_SHOWREGULARMENU;
// To a floating frame: a bar left it, it may be empty.
extern const UINT ZYNMSG_CHECKEMPTYMINIFRAME;

// --- From a planner to its host. lParam is the appointment where one is named.
// Before it is added; -1 refuses.
extern const UINT ZYN_PLANNER_ADD_APPOINTMENT;
// Before a changed one is stored; -1 refuses.
extern const UINT ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT;
// lParam 0: an occurrence, which exists anew.
extern const UINT ZYN_PLANNER_UPDATE_APPOINTMENT;
extern const UINT ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS;
// Before it is removed; -1 keeps it, 1 removes an occurrence's whole series.
extern const UINT ZYN_PLANNER_REMOVE_APPOINTMENT;
extern const UINT ZYN_PLANNER_REMOVE_ALL_APPOINTMENTS;
// wParam 1: it is to be selected; not 0 refuses.
extern const UINT ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT;
extern const UINT ZYN_PLANNER_SELECT_APPOINTMENT;
extern const UINT ZYN_PLANNER_TYPE_CHANGED; // wParam the old type, lParam the new one
extern const UINT ZYN_PLANNER_DATE_CHANGED;
extern const UINT ZYN_PLANNER_RESOURCEID_CHANGED;
extern const UINT ZYN_PLANNER_LBUTTONDBLCLK; // wParam MK_ flags, lParam the point
extern const UINT ZYN_PLANNER_KEYDOWN;       // wParam the key, lParam its count and flags
// Not 0: the host has dealt with the click. wParam of the first is CZynPlannerHit::UpIcon or DownIcon.
extern const UINT ZYN_PLANNER_ICONUPDOWN_CLICK;
extern const UINT ZYN_PLANNER_DAYCAPTION_CLICK;
extern const UINT ZYN_PLANNER_WEEKCAPTION_CLICK;
extern const UINT ZYN_PLANNER_DROP_APPOINTMENTS;
extern const UINT ZYN_PLANNER_DRAG_APPOINTMENTS; // wParam the drop effect
// wParam CZynPlannerManagerCtrl::Operation; not 0 refuses it.
extern const UINT ZYN_PLANNER_BEGIN_CHANGE_OPERATION;
extern const UINT ZYN_PLANNER_END_CHANGE_OPERATION; // lParam TRUE: something changed
