#include "platform/PlannedFailure.h"

#include "platform/compiler/Compiler.h"
#include "tests/runtime/TestLibrary.h"

static constexpr auto before = "global type w_a from window\r\ninteger Width = 1\r\nend type\r\n";
static constexpr auto after = "global type w_a from window\r\ninteger Width = 2\r\nend type\r\n";

static bool ChangeAndSave(Runtime& runtime)
{
    auto const main = vmLoadEntryClass(runtime, {}, "w_a", SystemType::Window);
    Compiler compiler(runtime);
    bool const compiled = vmSetObjectSource(runtime, main, after) && cmpCompileEntry(compiler, main.entry);
    cmpEndCompile(compiler);
    return compiled && vmSaveObject(runtime, main.entry, {}, "");
}

// Whichever call fails, the library holds the old object, and the next try is as good as the first. Only
// names that could not be read are read again at once.
TEST(PlannedFailure, LosesNothing)
{
    TestLibrary library;
    for (int call = 1;; ++call) {
        library.Write("w_a.srw", "global type w_a from window\ninteger Width = 1\nend type\n");
        library.Restart();
        bool saved = false;
        {
            PlannedFailure const failure(call);
            saved = ChangeAndSave(*library.runtime);
            if (!failure.HasHappened()) {
                EXPECT_TRUE(saved);
                EXPECT_GT(call, 5);
                break;
            }
        }
        EXPECT_EQ(library.Read("w_a.srw"), saved ? after : before) << call;
        EXPECT_TRUE(ChangeAndSave(*library.runtime)) << call;
        EXPECT_EQ(library.Read("w_a.srw"), after) << call;
    }
}
