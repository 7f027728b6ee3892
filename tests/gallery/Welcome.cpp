#include "gallery/Gallery.h"

// What a page looks like in code; text and colours as the system has them.
static gallery::Page page(u"Welcome", gallery::Drawing([](HDC dc, const RECT& client) {
                              FillRect(dc, &client, GetSysColorBrush(COLOR_WINDOW));
                              RECT rect = client;
                              SetBkMode(dc, TRANSPARENT);
                              SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
                              SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
                              DrawTextW(dc, u"The gallery shows what the program itself doesn't.", -1, &rect,
                                        DT_CENTER | DT_VCENTER | DT_SINGLELINE);
                          }),
                          480, 240);
