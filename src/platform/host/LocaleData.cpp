#include "platform/host/LocaleData.h"

#include <QLocale>

namespace platform::host
{

namespace
{

std::u16string Text(const QString& text)
{
    std::u16string result = text.toStdU16String();
    // Marks of the writing direction, narrow and unbreakable blanks and the mathematical minus are typography;
    // pictures and separators are compared, searched and typed.
    std::erase_if(result, [](char16_t letter) { return letter == 0x200E || letter == 0x200F || letter == 0x061C; });
    for (char16_t& letter : result) {
        if (letter == 0x202F || letter == 0x00A0 || letter == 0x2009)
            letter = u' ';
        else if (letter == 0x2212)
            letter = u'-';
    }
    return result;
}

std::u16string Replace(std::u16string text, std::u16string_view from, std::u16string_view to)
{
    for (size_t at = 0; (at = text.find(from, at)) != std::u16string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

// Years are written in full in short dates too.
std::u16string ShortDate(const QLocale& locale)
{
    std::u16string picture = Text(locale.dateFormat(QLocale::ShortFormat));
    return picture.find(u"yyyy") == std::u16string::npos ? Replace(picture, u"yy", u"yyyy") : picture;
}

// Of hours, minutes and seconds alone, with the half of the day where the locale has it. Words between them are left
// out: nobody types them.
std::u16string TimePicture(const QLocale& locale)
{
    const std::u16string picture = Text(locale.timeFormat(QLocale::ShortFormat));
    const size_t hours = std::min(picture.find_first_of(u"hH"), picture.size());
    const size_t next = std::min(picture.find_first_not_of(u"hH", hours), picture.size());
    const size_t half = picture.find_first_of(u"AaB");
    const std::u16string separator = picture.substr(next, 1) == u"." ? u"." : u":";
    const std::u16string time = picture.substr(hours, next - hours) + separator + u"mm" + separator + u"ss";
    return half == picture.npos ? time : half < hours ? u"tt " + time : time + u" tt";
}

}

LocaleData LoadLocaleData(const std::u16string& name)
{
    QLocale locale = name.empty() ? QLocale::system() : QLocale(QString::fromStdU16String(name));
    if (locale.language() == QLocale::C)
        locale = QLocale(QLocale::English, QLocale::UnitedStates);
    LocaleData data;
    data.name = Text(locale.bcp47Name());
    if (data.name.find(u'-') == std::u16string::npos)
        data.name = Replace(Text(locale.name()), u"_", u"-");
    data.language = Text(QLocale::languageToString(locale.language()));
    data.country = Text(QLocale::territoryToString(locale.territory()));
    data.nativeLanguage = Text(locale.nativeLanguageName());
    data.nativeCountry = Text(locale.nativeTerritoryName());
    data.shortDate = ShortDate(locale);
    data.longDate = Text(locale.dateFormat(QLocale::LongFormat));
    data.yearMonth = u"MMMM yyyy";
    data.time = TimePicture(locale);
    data.am = Text(locale.amText());
    data.pm = Text(locale.pmText());
    for (int day = 0; day < 7; ++day) {
        data.days[size_t(day)] = Text(locale.standaloneDayName(day + 1, QLocale::LongFormat));
        data.shortDays[size_t(day)] = Text(locale.standaloneDayName(day + 1, QLocale::ShortFormat));
    }
    for (int month = 0; month < 12; ++month) {
        data.months[size_t(month)] = Text(locale.standaloneMonthName(month + 1, QLocale::LongFormat));
        data.shortMonths[size_t(month)] = Text(locale.standaloneMonthName(month + 1, QLocale::ShortFormat));
        data.monthsInDates[size_t(month)] = Text(locale.monthName(month + 1, QLocale::LongFormat));
    }
    // Some separators belong to digits of their own. With 0 to 9, keyboards and people there write the usual ones.
    const bool hasOwnDigits = locale.zeroDigit() != u"0";
    data.decimal = hasOwnDigits ? u"." : Text(locale.decimalPoint());
    data.thousand = hasOwnDigits ? u"," : Text(locale.groupSeparator());
    data.minus = Text(locale.negativeSign());
    data.plus = Text(locale.positiveSign());
    data.list = data.decimal == u"," ? u";" : u",";
    data.currency = Text(locale.currencySymbol());
    data.firstDay = int(locale.firstDayOfWeek()) - 1;
    data.metric = locale.measurementSystem() == QLocale::MetricSystem;
    return data;
}

}
