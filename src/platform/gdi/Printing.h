#pragma once
// Printers, what they can do and the jobs they get. A printer's device context draws on pages that become PDF with
// real text; the printer "PDF file" is always there and asks for a file, the others are the spooler's.

#include "platform/gdi/Gdi.h"

// --- What a printer is told for a job

constexpr int CCHFORMNAME = 32;

struct DEVMODE {
    TCHAR dmDeviceName[CCHDEVICENAME]; // longer names are cut; DEVNAMES has them whole
    WORD dmSpecVersion;
    WORD dmDriverVersion;
    WORD dmSize;
    WORD dmDriverExtra;
    DWORD dmFields; // DM_ of what holds
    short dmOrientation;
    short dmPaperSize;   // DMPAPER_, or 0 when length and width say it
    short dmPaperLength; // tenths of a millimetre, as are widths
    short dmPaperWidth;
    short dmScale; // percent
    short dmCopies;
    short dmDefaultSource;
    short dmPrintQuality; // dots per inch, or one of the negative DMRES_
    short dmColor;
    short dmDuplex;
    short dmYResolution;
    short dmTTOption;
    short dmCollate;
    TCHAR dmFormName[CCHFORMNAME];
};
using DEVMODEW = DEVMODE;
using LPDEVMODE = DEVMODE*;
using LPDEVMODEW = DEVMODE*;

constexpr WORD DM_SPECVERSION = 0x0401;
enum : DWORD {
    DM_ORIENTATION = 0x1,
    DM_PAPERSIZE = 0x2,
    DM_PAPERLENGTH = 0x4,
    DM_PAPERWIDTH = 0x8,
    DM_SCALE = 0x10,
    DM_COPIES = 0x100,
    DM_DEFAULTSOURCE = 0x200,
    DM_PRINTQUALITY = 0x400,
    DM_COLOR = 0x800,
    DM_DUPLEX = 0x1000,
    DM_YRESOLUTION = 0x2000,
    DM_TTOPTION = 0x4000,
    DM_COLLATE = 0x8000,
    DM_FORMNAME = 0x10000,
};
enum : short { DMORIENT_PORTRAIT = 1, DMORIENT_LANDSCAPE = 2 };
enum : short { DMCOLOR_MONOCHROME = 1, DMCOLOR_COLOR = 2 };
enum : short { DMDUP_SIMPLEX = 1, DMDUP_VERTICAL = 2, DMDUP_HORIZONTAL = 3 }; // vertical: turned over the long edge
enum : short { DMCOLLATE_FALSE = 0, DMCOLLATE_TRUE = 1 };
enum : short { DMRES_DRAFT = -1, DMRES_LOW = -2, DMRES_MEDIUM = -3, DMRES_HIGH = -4 };
enum : short { DMBIN_AUTO = 7, DMBIN_USER = 256 };
enum : short {
    DMPAPER_LETTER = 1,
    DMPAPER_TABLOID = 3,
    DMPAPER_LEDGER = 4,
    DMPAPER_LEGAL = 5,
    DMPAPER_STATEMENT = 6,
    DMPAPER_EXECUTIVE = 7,
    DMPAPER_A3 = 8,
    DMPAPER_A4 = 9,
    DMPAPER_A5 = 11,
    DMPAPER_B4 = 12,
    DMPAPER_B5 = 13,
    DMPAPER_FOLIO = 14,
    DMPAPER_ENV_10 = 20,
    DMPAPER_ENV_DL = 27,
    DMPAPER_ENV_C5 = 28,
    DMPAPER_A2 = 66,
    DMPAPER_A6 = 70,
    DMPAPER_USER = 256, // and up: papers that only this printer has
};

// Where driver, device and port stand behind it, in characters from its start.
struct DEVNAMES {
    WORD wDriverOffset;
    WORD wDeviceOffset;
    WORD wOutputOffset;
    WORD wDefault; // DN_DEFAULTPRN
};
using LPDEVNAMES = DEVNAMES*;
constexpr WORD DN_DEFAULTPRN = 1;

// --- Device contexts and jobs

struct DOCINFO {
    int cbSize;
    LPCTSTR lpszDocName;
    LPCTSTR lpszOutput; // a file; null: the printer
    LPCTSTR lpszDatatype;
    DWORD fwType;
};
using DOCINFOW = DOCINFO;
using ABORTPROC = BOOL (*)(HDC dc, int error); // FALSE ends the job

constexpr int SP_ERROR = -1;
constexpr int SP_APPABORT = -2;
constexpr int SP_USERABORT = -3;
constexpr int SP_OUTOFDISK = -4;
constexpr int SP_OUTOFMEMORY = -5;

// Functions of Escape
enum : int { ABORTDOC = 2, GETPHYSPAGESIZE = 12, GETPRINTINGOFFSET = 13, GETSCALINGFACTOR = 14, QUERYESCSUPPORT = 8 };

// Driver "WINSPOOL" or none: the printer; "DISPLAY": the screen. Null when there is no such device.
HDC CreateDCW(LPCWSTR driver, LPCWSTR device, LPCWSTR port, const DEVMODE* devMode);
HDC CreateICW(LPCWSTR driver, LPCWSTR device, LPCWSTR port, const DEVMODE* devMode);
HDC ResetDCW(HDC dc, const DEVMODE* devMode); // between pages: another paper or orientation

// A number above 0 when it worked. What went wrong: GetLastError, and the SP_ codes.
int StartDocW(HDC dc, const DOCINFO* document);
int StartPage(HDC dc);
int EndPage(HDC dc);
int EndDoc(HDC dc);
int AbortDoc(HDC dc);
int SetAbortProc(HDC dc, ABORTPROC procedure);
int Escape(HDC dc, int function, int size, LPCSTR input, LPVOID output);

// --- Printers

struct PRINTER_INFO_2 {
    LPTSTR pServerName;
    LPTSTR pPrinterName;
    LPTSTR pShareName;
    LPTSTR pPortName;
    LPTSTR pDriverName;
    LPTSTR pComment;
    LPTSTR pLocation;
    LPDEVMODE pDevMode;
    DWORD Attributes;
    DWORD Priority;
    DWORD DefaultPriority;
    DWORD Status;
    DWORD cJobs;
    DWORD AveragePPM;
};
using PRINTER_INFO_2W = PRINTER_INFO_2;

enum : DWORD { PRINTER_ENUM_LOCAL = 2, PRINTER_ENUM_CONNECTIONS = 4, PRINTER_ENUM_NETWORK = 0x40 };
enum : DWORD {
    PRINTER_ATTRIBUTE_DEFAULT = 0x4,
    PRINTER_ATTRIBUTE_NETWORK = 0x10,
    PRINTER_ATTRIBUTE_LOCAL = 0x40,
    PRINTER_ATTRIBUTE_WORK_OFFLINE = 0x400,
    PRINTER_ATTRIBUTE_FAX = 0x4000,
};
enum : DWORD {
    PRINTER_STATUS_PAUSED = 0x1,
    PRINTER_STATUS_ERROR = 0x2,
    PRINTER_STATUS_PENDING_DELETION = 0x4,
    PRINTER_STATUS_PAPER_JAM = 0x8,
    PRINTER_STATUS_PAPER_OUT = 0x10,
    PRINTER_STATUS_MANUAL_FEED = 0x20,
    PRINTER_STATUS_PAPER_PROBLEM = 0x40,
    PRINTER_STATUS_OFFLINE = 0x80,
    PRINTER_STATUS_IO_ACTIVE = 0x100,
    PRINTER_STATUS_BUSY = 0x200,
    PRINTER_STATUS_PRINTING = 0x400,
    PRINTER_STATUS_OUTPUT_BIN_FULL = 0x800,
    PRINTER_STATUS_NOT_AVAILABLE = 0x1000,
    PRINTER_STATUS_WAITING = 0x2000,
    PRINTER_STATUS_PROCESSING = 0x4000,
    PRINTER_STATUS_INITIALIZING = 0x8000,
    PRINTER_STATUS_WARMING_UP = 0x10000,
    PRINTER_STATUS_TONER_LOW = 0x20000,
    PRINTER_STATUS_NO_TONER = 0x40000,
    PRINTER_STATUS_PAGE_PUNT = 0x80000,
    PRINTER_STATUS_USER_INTERVENTION = 0x100000,
    PRINTER_STATUS_OUT_OF_MEMORY = 0x200000,
    PRINTER_STATUS_DOOR_OPEN = 0x400000,
    PRINTER_STATUS_SERVER_UNKNOWN = 0x800000,
    PRINTER_STATUS_POWER_SAVE = 0x1000000,
};

// Level 2 only. Too small a buffer: FALSE, ERROR_INSUFFICIENT_BUFFER, and `needed` says how large it must be.
BOOL EnumPrintersW(DWORD flags, LPCWSTR name, DWORD level, BYTE* buffer, DWORD size, DWORD* needed, DWORD* returned);
// `size` in characters with the final 0, in and out.
BOOL GetDefaultPrinterW(LPWSTR name, DWORD* size);
BOOL OpenPrinterW(LPCWSTR name, HANDLE* printer, void* defaults);
BOOL ClosePrinter(HANDLE printer);

// Modes of DocumentProperties
enum : DWORD { DM_OUT_BUFFER = 2, DM_IN_PROMPT = 4, DM_IN_BUFFER = 8 };
// Without a mode answers the size of the settings. IDOK or IDCANCEL with DM_IN_PROMPT; negative when it failed.
LONG DocumentPropertiesW(HWND window, HANDLE printer, LPCWSTR device, LPDEVMODE output, const DEVMODE* input,
                         DWORD mode);

// What DeviceCapabilities tells
enum : WORD {
    DC_FIELDS = 1,
    DC_PAPERS = 2,    // WORD each
    DC_PAPERSIZE = 3, // POINT each, tenths of a millimetre
    DC_BINS = 6,      // WORD each
    DC_DUPLEX = 7,
    DC_BINNAMES = 12,        // 24 characters each
    DC_ENUMRESOLUTIONS = 13, // two LONG each
    DC_PAPERNAMES = 16,      // 64 characters each
    DC_ORIENTATION = 17,
    DC_COPIES = 18,
    DC_COLLATE = 22,
    DC_COLORDEVICE = 32,
};
// A number, or how many records there are (with `output` null) or were written. -1 when it failed.
int DeviceCapabilitiesW(LPCWSTR device, LPCWSTR port, WORD capability, LPWSTR output, const DEVMODE* devMode);
