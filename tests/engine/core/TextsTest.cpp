/*
 * Pins down how text and dates are written and read: number patterns, cultures, strict parsing and
 * calendar arithmetic. Tables of input and expected output carry most cases, and loops compare
 * them. Two settings reach beyond a single call, the device culture and the frozen clock, so the
 * tests that change them set them again at their end. Malformed patterns are expected to stay
 * visible in the result, while malformed numbers and dates are refused.
 */
#include "engine/core/Error.h"
#include "engine/core/Text.h"

using namespace engine;

TEST(Texts, FillPatterns) {
    // Rows hold the finished text beside what is expected. Rounding does not carry into a
    // neighbouring field: 59.6 seconds become "60" and the minutes stay "07". A value that rounds
    // to zero loses its sign, so -0.4 gives "0". Digits beyond the pattern go in front, which
    // makes 1234567 under 000-000 "1234-567". Sections split by semicolons serve positive,
    // negative and zero values in that order. -90061 seconds are one day (86400) plus 3661
    // seconds, hence "-1.01:01:01".
    const struct {
        std::string got;
        const char* expected;
    } cases[] = {
        {Format("{0} of {1:N0}", 3, 1234567), "3 of 1,234,567"},
        {Format("{0:N0} {0:N0}", -0.4, 1), "0 0"},
        {Format("{0:N2}|{0:n0}|{0:F2}", 1234.5), "1,234.50|1,234|1234.50"}, // halves to the even digit
        {Format("{0:00}:{1:00}", 7, 59.6f), "07:60"},
        {Format("{0:0.##}|{1:0.##}|{2:0.0#}", 2.0, 0.126, 3), "2|0.13|3.0"},
        {Format("{0:#.##}|{0:#}", 0.5), ".5|"},
        {Format("{0:0,0}|{1:#,##0.0}", 7, 1234567.25), "07|1,234,567.2"},
        {Format("{0:P0} {0:P} {1:0%}", 0.256, -0.5f), "26% 25.60% -50%"},
        {Format("{0:D2}:{1:D2}", 5, 123), "05:123"},
        {Format("{0:D4} {0:X} {1:x4} {2:X}", -7, 255, 1ull << 40), "-0007 FFFFFFF9 00ff 10000000000"},
        {Format("{0:+0;-0;none}{1:+0;-0;none}{2:+0;-0;none}", 5, -5, 0), "+5-5none"},
        {Format("{0:000-000}", 1234567), "1234-567"},
        {Format("{0} {1} {2} {3}", 0.1f, 0.1, 100000.0, 1e20), "0.1 0.1 100000 1E+20"},
        {Format("{0}", std::numeric_limits<int64_t>::min()), "-9223372036854775808"},
        {Format("{0:mm\\:ss}|{0:m\\:ss\\.fff}|{0}", TimeSpan::FromSeconds(3723.25)), "02:03|2:03.250|01:02:03.2500000"},
        {Format("{0}", TimeSpan::FromSeconds(-90061)), "-1.01:01:01"},
        {Format("{0:dd.MM.yyyy HH:mm}", DateTime::Of(2024, 2, 29, 8, 5)), "29.02.2024 08:05"},
        {Format("{{{0}}} {{0}}", 1), "{1} {0}"},
        {Format("[{0,5}] [{0,-5}]", "ä"), "[    ä] [ä    ]"},
        // What is broken stays to be seen.
        {Format("{0} {1}", "a"), "a {1}"},
        {Format("{0"), "{0"},
        {Format("{} {x} {-1} {0:} }{", 4), "{} {x} {-1} 4 }{"},
        {Format("{0:'} {0:\\} {0:Q7} {99999999999999999999}", 4), " \\ 4 {99999999999999999999}"},
        {Format("{0:N99}", 1.0).substr(0, 4), "1.00"},
        {Format("{0:F99}", 1e308).substr(0, 4), "1000"},
        {Format("{0:N0}", std::nan("")), "NaN"},
    };
    // Padding counts characters, not bytes: "ä" takes two bytes in UTF-8 but still gets four
    // spaces in a field of five.
    for (const auto& [got, expected] : cases) EXPECT_EQ(got, expected);
}

TEST(Texts, FollowTheDevice) {
    // Hindi groups three digits first and then pairs, Turkish puts the percent sign in front and
    // keeps the dotted capital İ, and an unknown tag gives the same results as a plain English
    // one.
    const struct {
        const char *tag, *number, *percent, *upper;
    } cases[] = {
        {"de-DE", "-1.234.567,50", "26\u00A0%", "IŞIK"},
        {"hi-IN", "-12,34,567.50", "26%", "IŞIK"},
        {"tr-TR", "-1.234.567,50", "%26", "İŞIK"},
        {"nonsense!", "-1,234,567.50", "26%", "IŞIK"},
    };
    for (const auto& [tag, number, percent, upper] : cases) {
        SetDeviceCulture(tag);
        EXPECT_EQ(Format("{0:N2}", -1234567.5), number) << tag;
        EXPECT_EQ(Format("{0:P0}", 0.26), percent) << tag;
        EXPECT_EQ(ToUpper("işık"), upper) << tag;
        // The fixed variant must give the same text under every tag in the table, since the device
        // culture is changed just before it.
        EXPECT_EQ(FormatFixed("{0:N2} {0}", -1234567.5), "-1,234,567.50 -1234567.5") << tag;
        // One letter can become two: ß turns into SS, so the result may be longer than the input.
        EXPECT_EQ(ToUpper("straße i", Culture::Fixed), "STRASSE I");
    }
    SetDeviceCulture("ru-RU");
    EXPECT_EQ(Format("{0:d MMMM, ddd}", DateTime::Of(2024, 5, 9)), "9 мая, чт");
    SetDeviceCulture("en-US");
}

TEST(Texts, ParseNumbersOrFail) {
    EXPECT_EQ(ReadNumber<int>(" +42 "), 42);
    EXPECT_EQ(ReadNumber<float>("-1.5e3"), -1500);
    EXPECT_EQ(ReadNumber<int64_t>("-9223372036854775808"), std::numeric_limits<int64_t>::min());
    // An int takes the whole text or nothing: a trailing letter, a group comma, two signs, a
    // fraction or a value beyond 32 bits all fail.
    for (const char* text : {"", " ", "4x", "1,5", "+-3", "99999999999", "1.5"})
        EXPECT_FALSE(ReadNumber<int>(text)) << text;
    // 1e999 is too large for a double and is refused instead of turning into infinity.
    for (const char* text : {"nan", "inf", "1e999", "."}) EXPECT_FALSE(ReadNumber<double>(text)) << text;
    EXPECT_EQ(NeedNumber<int>("7"), 7);
    EXPECT_THROW(NeedNumber<int>("seven"), Error);
}

TEST(Dates, WriteAndReadBack) {
    // The added tick is 100 nanoseconds, which shows as the last digit of .0300001.
    const DateTime date = DateTime::Of(2024, 12, 5, 17, 4, 9, 30, DateTime::Clock::Universal) + TimeSpan{1};
    for (auto [pattern, text] : {std::pair{"yyyyMMddHHmmss", "20241205170409"},
                                 {"dd.MM.yyyy HH:mm:ss", "05.12.2024 17:04:09"},
                                 {"G", "12/05/2024 17:04:09"},
                                 {"o", "2024-12-05T17:04:09.0300001Z"},
                                 {"ddd d MMM yy, h:mm tt", "Thu 5 Dec 24, 5:04 PM"}}) {
        EXPECT_EQ(date.ToText(pattern), text);
        const auto read = DateTime::Read(text, pattern);
        ASSERT_TRUE(read) << pattern;
        // Texts are compared, not dates, because most patterns drop something; the first one loses
        // the fraction of the second.
        EXPECT_EQ(read->ToText(pattern), text);
    }
    EXPECT_EQ(DateTime::Read("2024-12-05T17:04:09.0300001Z"), date);
    EXPECT_EQ(DateTime().ToText(), "01/01/0001 00:00:00");
    const DateTime noon = DateTime::Of(2024, 3, 1, 12, 30);
    // The offset is taken off: 14:30 at +02:00 is 12:30.
    for (const char* text :
         {"03/01/2024 12:30:00", "3/1/24 12:30 PM", " 2024-03-01 12:30", "2024-03-01T14:30:00+02:00"})
        EXPECT_EQ(DateTime::Read(text), noon) << text;
    for (const char* text : {"", "soon", "13/01/2024", "02/30/2024", "2024-03-01T25:00:00", "2024-03-01 12:30 x",
                             "2024-03", "99999/1/1", "03/01/"})
        EXPECT_FALSE(DateTime::Read(text)) << text;
    // Thirteen digits for a pattern of fourteen: the seconds lack one.
    EXPECT_FALSE(DateTime::Read("2024120517040", "yyyyMMddHHmmss"));
    EXPECT_FALSE(DateTime::Read("12/05/", "MM/dd/yy"));
}

TEST(Dates, KeepToTheCalendar) {
    const DateTime date = DateTime::Of(2024, 1, 31, 10);
    // The day is cut to the length of the new month, so 31 January becomes 29 February in a leap
    // year.
    EXPECT_EQ(date.AddMonths(1), DateTime::Of(2024, 2, 29, 10));
    EXPECT_EQ(date.AddMonths(-2), DateTime::Of(2023, 11, 30, 10));
    EXPECT_EQ(date.AddDays(30).Date(), DateTime::Of(2024, 3, 1));
    EXPECT_EQ(date.DayOfWeek(), 3);
    // Results outside the years 1 to 9999 stop at the nearest end instead of overflowing or
    // throwing; an impossible date given to Of does throw.
    EXPECT_EQ(DateTime().AddDays(-1), DateTime());
    EXPECT_EQ(date.AddMonths(12 * 9000).Year(), 9999);
    EXPECT_EQ((date + TimeSpan{INT64_MAX}).Year(), 9999);
    EXPECT_THROW(DateTime::Of(2023, 2, 29), Error);

    setenv("TZ", "Europe/Prague", 1);
    // The C library takes up the changed TZ here. Prague is two hours ahead in July, so 22:30
    // universal is 00:30 on the next day.
    tzset();
    DateTime::Freeze(DateTime::Of(2024, 7, 1, 22, 30));
    EXPECT_EQ(DateTime::Now(), DateTime::Of(2024, 7, 2, 0, 30));
    EXPECT_EQ(DateTime::Now().ToText("o"), "2024-07-02T00:30:00.0000000+02:00");
    EXPECT_EQ(DateTime::Now().ToUniversal(), DateTime::UtcNow());
    // An empty value lets the clock run again.
    DateTime::Freeze({});
    EXPECT_GT(DateTime::UtcNow(), DateTime::Of(2024, 7, 2));
}
