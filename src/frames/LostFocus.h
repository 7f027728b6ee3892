#pragma once
// Keys always reach somebody.
//
// A program may hide, disable or destroy the window where the user is, and not say where he goes on. When it has come
// to rest, and has given the focus to no other window, he goes on in the next control of the same pane or dialog, or,
// where there is none, in the document. A dialog whose controls are all disabled for a while has the focus until then.
//
// Who was only elsewhere for a while is led back by what he was in: from another window by frames/LeftField.h, to a
// floating pane by CZynMiniFrameWnd::FocusPane, from the keys of a ribbon or a menu bar by ribbon/HostedWindows.h and
// CZynToolBar::RestoreFocus. Texts whose editor was closed meanwhile go on with core/InterruptedTyping.h.

// From now on. Frames and dialogs ask for it.
void WatchForLostFocus();
