/*
 * Checks the rules for declaring functions and events: valid names and bounds, reserved words,
 * known types, duplicates, overloading and exceptions. Prototypes are tested against a small
 * window with one event, one variable and one function, and the message of the first fault is
 * compared, where an empty text stands for none. The end repeats some checks in a code page with
 * characters of two bytes.
 */
#include "symbols/PrototypeChecks.h"

#include "platform/CodePage.h"
#include "platform/runtime/Scripts.h"
#include "resources/TextIds.h"
#include "tests/StartedPainters.h"
#include "tests/runtime/TestLibrary.h"

TEST(Identifiers, MayHaveBounds)
{
    // A bound may be empty, a size, or a range, and several are parted by commas. The last name
    // has 43 characters and passes here, while CheckPrototype refuses a function name of 41.
    for (auto const name : { "a", "_x#1", "ls_name$", "a[]", "a[10]", "a[+10]", "a[ 3 ]", "a[1 to 10]",
             "a[-5 TO 5]", "a[1 to 10, 20]", "a_name_of_more_than_forty_characters_passes" })
        EXPECT_TRUE(IsValidIdentifier(name)) << name;
    // A single size cannot be negative, though the lower end of a range can. The upper end must be
    // greater than the lower, so 5 to 5 fails, and the word between them needs a space on both
    // sides.
    for (auto const name : { "", "1a", "a.b", "a b", "a[-10]", "a[5 to 5]", "a[1to 10]", "a[1,]", "a[1 to]",
             "a[1 to x]", "a[1]b", "a[", "a]", "[1]" })
        EXPECT_FALSE(IsValidIdentifier(name)) << name;
}

TEST(PrototypeChecks, NameTheFirstFault)
{
    StartedPainters const started;
    TestLibrary library;
    library.Write("w_a.srw",
        "global type w_a from window\nevent ue_a ( )\nend type\n"
        "type variables\nlong il_a\nend variables\n"
        "public function long of_a (long al_a);return 1\nend function\n");
    library.Write("n_e.sru", "global type n_e from throwable\nend type\n");
    auto& runtime = *library.runtime;
    auto const ref = library.Find("w_a", "w_a");
    // The cases hold references to these two, so both must live as long as the table.
    DeclarationSite const event { runtime, ref }, function { runtime, ref, ScriptForm::function };

    struct Case {
        DeclarationSite const& site;
        ScriptPrototype prototype;
        char const* message;
    };
    using Arguments = std::vector<Argument>;
    auto const with = [](Arguments arguments) {
        return ScriptPrototype { .name = "f", .arguments = std::move(arguments) };
    };
    // Names are compared without regard to case, so UE_A meets ue_a. Overloads are told apart by
    // argument types and not by names: of_a with a long x already exists, with a string it is new,
    // and a different return type alone is not enough. Of two equal arguments the first is
    // reported, as a for a and A, but of two equal exceptions the second, as Throwable.
    Case const cases[] = {
        { event, { .name = "ue_b" }, "" },
        { event, { .name = "UE_A" }, "Duplicate event name." },
        { event, { .name = "end" }, "Event name is a reserved word." },
        { function, { .name = "readonly" }, "Function name is a reserved word." },
        { function, { .name = "create" }, "" },
        { function, { .name = "1" }, "Function name is not a valid name." },
        { function, { .name = std::string(41, 'f') }, "Function name is not a valid name." },
        { function, { .name = "f", .returnType = "decimal {2}" }, "" },
        { function, { .name = "f", .returnType = "lng" }, "Return type is not defined." },
        { function, { .name = "f", .returnType = "decimal 2" }, "Return type is not a valid name." },
        { function, with({ { "a", "long" }, { "b", "string", "[1 to 3]" } }), "" },
        { function, with({ { "a", "long" }, { "A", "string", "[]" } }), "Argument name a is a duplicate." },
        { function, with({ { "a.b", "long" } }), "Argument name a.b is not a valid name." },
        { function, with({ { "a", "decimal{99}" } }), "Decimal positions must be between 0 and 18." },
        { function, with({ { "value", "long" } }), "Argument name value is a reserved word." },
        { function, with({ { "a", "lng" } }), "Argument type lng is not defined." },
        { function, with({ { std::string(81, 'a'), "long" } }),
            "Argument name cannot be greater than 80 character." },
        { function, { .name = "of_a", .returnType = "long", .arguments = { { "x", "long" } } },
            "Function already exists in object" },
        { function, { .name = "of_a", .returnType = "int", .arguments = { { "x", "long" } } },
            "This function already exists, and may not be overloaded by return type" },
        { function, { .name = "of_a", .returnType = "long", .arguments = { { "x", "string" } } }, "" },
        { function, { .name = "f", .throws = SplitExceptions("corba_x, throwable") }, "" },
        { function, { .name = "f", .throws = SplitExceptions("window") }, "Exception window is not valid." },
        { function, { .name = "f", .throws = SplitExceptions("throwable, Throwable") },
            "Exception Throwable is a duplicate exception." },
    };
    for (auto const& [site, prototype, message] : cases) {
        auto const fault = CheckPrototype(site, prototype);
        EXPECT_EQ(fault ? Describe(*fault) : "", message) << prototype.name;
    }

    SetCodePage(932); // second bytes look like "{" and "["
    // The name has 21 characters but takes 39 bytes here: 18 letters of two bytes and three
    // underscores. That is still within 40.
    auto const twentyOne = FromUtf8("функция_клиента_Ъ_имя");
    auto const wide
        = CheckPrototype(function, { .name = twentyOne, .arguments = { { FromUtf8("Ъ"), "long", "[2]" } } });
    // The description is evaluated only if the check fails, which is just when there is a fault to
    // describe.
    EXPECT_FALSE(wide) << Describe(*wide);
    // The second byte of the first letter equals an opening brace, so a search by bytes would cut
    // the word inside that letter.
    EXPECT_EQ(WithoutSize(FromUtf8("клиент {2}")), FromUtf8("клиент"));
    SetCodePage(1252);
    // The comma promises another exception, so the empty rest is a fault and is not skipped.
    EXPECT_EQ(CheckExceptions(function, SplitExceptions("throwable,"))->text, TextId::ExceptionMissing);
    // The argument il_a has the name of the window's variable. It is reported by its position
    // counted from one, hence 2.
    EXPECT_EQ(FindHidden(function, with({ { "x1", "long" }, { "il_a", "long" } }), 1)->word, "2");
    EXPECT_FALSE(FindHidden(function, with({ { "x1", "long" } }), 0));
}
