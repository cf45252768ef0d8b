/*
 * Loads a window whose controls have ancestors that are missing or cannot be read, and checks that
 * it can still be opened, inherited from and saved. Each fault is written into the same library in
 * turn, so the classes are looked up again after each change. At the end a valid ancestor appears,
 * and the waiting control must take its type.
 */
#include "tests/runtime/TestLibrary.h"

namespace {

// Numbers of the fields as the library helpers expect them. They have to agree with the catalogue.
constexpr int controlField = 22, xField = 4;

// Neither u_a nor n_a exists at first. Only u_1 and cb_1 stand in Control[], while n_1 is created
// without being placed.
std::string const holder = R"(global type w_a from window
u_1 u_1
n_1 n_1
cb_1 cb_1
end type
on w_a.create
this.u_1=create u_1
this.n_1=create n_1
this.cb_1=create cb_1
this.Control[]={this.u_1,&
this.cb_1}
end on
type u_1 from u_a within w_a
integer X = 40
boolean Default = true
end type
type n_1 from n_a within w_a
end type
type cb_1 from commandbutton within w_a
end type
)";

}

// A window opens although something on it is missing, damaged or holds the window itself.
TEST(MissingClass, IsWaitedFor)
{
    TestLibrary library;
    library.Write("w_a.srw", holder);
    // Inherits the window, so the control without an ancestor is also met one level further down,
    // with an X of its own.
    library.Write("w_b.srw",
        "global type w_b from w_a\nend type\ntype u_1 from w_a`u_1 within w_b\n"
        "integer X = 80\nboolean Cancel = true\nend type\n");
    // The null has to come first, as it stands for no file at all and the later rows write one.
    char const* const faults[] = { nullptr, "rubbish\n", "global type u_a from nowhere\nend type\n" };
    for (char const* const fault : faults) {
        if (fault)
            library.Write("u_a.sru", fault);
        auto const what = fault ? fault : "missing";
        auto const control = library.Find("w_a", "u_1"), inherited = library.Find("w_b", "u_1");
        ASSERT_TRUE(control && inherited) << what;
        auto& runtime = *library.runtime;
        EXPECT_TRUE(vmLacksAncestor(runtime, control) && vmLacksAncestor(runtime, inherited)) << what;
        EXPECT_FALSE(vmLacksAncestor(runtime, library.Find("w_a", "cb_1"))) << what;
        // The placed u_1 still counts as a control, while n_1 counts as a plain object.
        EXPECT_EQ(vmGetSystemType(runtime, control), SystemType::VisualControl) << what;
        EXPECT_EQ(vmGetSystemType(runtime, library.Find("w_a", "n_1")), SystemType::NonVisualObject) << what;
        EXPECT_EQ(library.Objects(library.Find("w_b", "w_b"), controlField), "u_1 cb_1 ") << what;
        EXPECT_EQ(library.Number(control, xField), 40) << what;
        EXPECT_EQ(library.Number(inherited, xField), 80) << what;
        // Saving must give back the source unchanged, including "Default = true", although the
        // class that would know this property is missing.
        ASSERT_TRUE(vmSaveObject(runtime, control.entry, {}, {})) << vmGetSourceFailure(runtime).reason;
        EXPECT_EQ(library.Read("w_a.srw"), TestLibrary::Stored(holder)) << what;
    }
    // Two that hold each other: whichever is loaded has a box in the other.
    library.Write(
        "u_a.sru", "global type u_a from userobject\nend type\ntype w_1 from w_a within u_a\nend type\n");
    EXPECT_FALSE(vmLacksAncestor(*library.runtime, library.Find("w_a", "u_1")));
    EXPECT_TRUE(vmLacksAncestor(*library.runtime, library.Find("u_a", "w_1")));

    library.Write("u_a.sru", "global type u_a from commandbutton\nend type\n");
    // Found again from the inherited window. Its "Cancel = true" was kept while u_a was missing
    // and reads as 1 now that u_1 is a button.
    auto const back = library.Find("w_b", "u_1");
    EXPECT_FALSE(vmLacksAncestor(*library.runtime, back));
    EXPECT_EQ(vmGetSystemType(*library.runtime, back), SystemType::CommandButton);
    constexpr int cancelField = 23;
    EXPECT_EQ(library.Number(back, cancelField), 1);
}
