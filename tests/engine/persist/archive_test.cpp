/*
 * Stores small objects in an XML archive, compares the text with the expected form, and loads them
 * back from sound, crafted and damaged input. The types here write and read themselves through one
 * serialize method that asks the archive for its direction. Objects behind pointers carry their
 * class name, and the factories registered for the suite turn that name back into an object.
 * Further mentions of the same object hold its position, counted from 0 in the order of storing.
 * store(), craft(), load() and storedText() come from the fixture and share one path and key.
 */
#include <wx/mstream.h>

#include "engine/core/textexception.h"
#include "engine/persist/archivefixture.h"
#include "engine/persist/factory.h"

namespace {

using persist::ArchiveCursor;
using persist::XmlArchive;

// The key has to be the same in both branches, as values are found again by name.
struct Shape {
    virtual ~Shape() = default;
    virtual void serialize(ArchiveCursor& archive) {
        if (archive.loading()) {
            archive.read("corners", corners);
        } else {
            archive.write("corners", corners);
        }
    }
    int32_t corners = 0;
};

// Doesn't call the base method, so a group's own corners are not stored. As its parts are shared
// pointers to the base, a part may occur twice or be a group in turn.
struct Group : Shape {
    void serialize(ArchiveCursor& archive) override {
        if (archive.loading()) {
            xml_serialize(archive, "parts", std::back_inserter(parts));
        } else {
            xml_serialize(archive, "parts", parts.begin(), parts.end());
        }
    }
    std::vector<std::shared_ptr<Shape>> parts;
};

// Being a template, it has angle brackets in its class name, which the archive stores as round
// ones.
template <class T>
struct Box {
    void serialize(ArchiveCursor& archive) {
        if (archive.loading()) {
            archive.readObject("label", label);
        } else {
            archive.writeObject("label", label);
        }
    }
    wxString label;
};

// Can be stored like a Shape, but has no factory that could make it again when loading.
struct Unregistered : Shape {};

class XmlArchiveTest : public ArchiveTest {
protected:
    static void SetUpTestSuite() {
        // Twice, because programs and their parts may both ask for it.
        for (int i = 0; i < 2; ++i) {
            persist::registerFactory<Shape>("class Shape");
            // Naming the base as well lets a Group be loaded through a pointer to Shape.
            persist::registerFactory<Group, Shape>("class Group");
            persist::registerFactory<Box<int>>("class Box<int>");
        }
    }

    // Opens the archive and runs the given steps on it, then returns the message of a persist
    // exception, or an empty string if there was none. Exceptions of other types pass through and
    // fail the test.
    template <class Load>
    wxString failure(const Load& content) const {
        try {
            load(content);
        } catch (const persist::exception& error) {
            return error.message();
        }
        return {};
    }
};

// Does the same for a single step inside an archive that is already open, so several refusals can
// be checked one after the other.
template <class Operation>
wxString messageOf(const Operation& operation) {
    try {
        operation();
    } catch (const persist::exception& error) {
        return error.message();
    }
    return {};
}

}  // namespace

TEST_F(XmlArchiveTest, ValuesAreStoredInTheFormOfTheFormat) {
    store([](XmlArchive& archive) {
        archive.write("int", -5);
        archive.write("unsigned", 4'000'000'000u);
        archive.write("half", 0.5);
        archive.write("flag", true);
        // A string literal converts to bool more readily than to wxString, so without an overload
        // of its own it would be stored as 1.
        archive.write("text", "literals aren't flags");
        archive.write("raw", wxString("a & b"));
        // The length is given because the text holds a null character, which would otherwise end
        // it. That character is dropped. An ampersand is escaped only where loading would misread
        // it, as before gt, while a lone one stays as it is.
        archive.writeObject("title", wxString(L"<b> & \0&gt; &amp; &amp;lt;", 26));
        // The attributes come out sorted by name, b before size, whatever order they are given in.
        archive.make_branch("list", {{"size", "0"}, {"b", "2"}});
        archive.write("inner", 1);
        archive.leave_current_branch();
    });
    EXPECT_EQ(storedText(),
              archiveOf("<int>-5</int>\n"
                        "<unsigned>4000000000</unsigned>\n"
                        "<half>0.500000000000000</half>\n"
                        "<flag>1</flag>\n"
                        "<text>literals aren't flags</text>\n"
                        "<raw>a & b</raw>\n"
                        "<title>\n\t<value>&lt;b&gt; & &amp;gt; &amp; &amp;amp;lt;</value>\n</title>\n"
                        "<list b=\"2\" size=\"0\">\n\t<inner>1</inner>\n</list>\n"));
    load([](XmlArchive& archive) {
        int32_t number = 0;
        uint32_t big = 0;
        double half = 0;
        bool flag = false;
        wxString title;
        archive.read("int", number);
        archive.read("unsigned", big);
        archive.read("half", half);
        archive.read("flag", flag);
        archive.readObject("title", title);
        EXPECT_EQ(number, -5);
        EXPECT_EQ(big, 4'000'000'000u);
        EXPECT_EQ(half, 0.5);
        EXPECT_TRUE(flag);
        EXPECT_EQ(title, "<b> & &gt; &amp; &amp;lt;");
        EXPECT_EQ(archive.enter_branch("list").at("b"), "2");
        EXPECT_TRUE(archive.hasChild("inner"));
        archive.leave_current_branch();
        EXPECT_FALSE(archive.hasChild("inner"));
    });
}

TEST_F(XmlArchiveTest, NumbersAreReadAsFarAsTheyGo) {
    craft("<n>12abc</n><n> 7</n><n></n><n>99999999999</n><n>-1</n><d>1.5mm</d><d>nan</d><n>2</n>");
    load([](XmlArchive& archive) {
        // Reading stops at the first character that doesn't fit, an empty text gives 0 and not the
        // former 42, and too large a number ends at the type's maximum. The index counts keys of
        // the same name, so the d elements don't shift the last n.
        const int32_t expected[] = {12, 7, 0, 2147483647, -1, 2};
        for (size_t i = 0; i < std::size(expected); ++i) {
            int32_t number = 42;
            EXPECT_TRUE(archive.read("n", number, i));
            EXPECT_EQ(number, expected[i]);
        }
        uint32_t number = 0;
        archive.read("n", number, 4);
        // A negative number wraps around in an unsigned variable instead of being refused.
        EXPECT_EQ(number, 0xFFFFFFFF);
        double length = 42;
        archive.read("d", length);
        EXPECT_EQ(length, 1.5);
        archive.read("d", length, 1);
        // The word nan doesn't count as a number and gives 0.
        EXPECT_EQ(length, 0);
    });
}

TEST_F(XmlArchiveTest, MissingKeysKeepTheValueUnlessRequired) {
    craft("<a>1</a>");
    load([](XmlArchive& archive) {
        int32_t number = 42;
        wxString text = "kept";
        // The last argument says that the key may be missing: the call then returns false and
        // leaves the variable alone. The same goes for an index behind the last key, as there is a
        // single a here.
        EXPECT_FALSE(archive.read("b", number, 0, false));
        EXPECT_FALSE(archive.read("a", number, 1, false));
        EXPECT_FALSE(archive.readObject("b", text, 0, false));
        EXPECT_EQ(number, 42);
        EXPECT_EQ(text, "kept");
        EXPECT_EQ(messageOf([&] { archive.read("b", number); }),
                  "archive not compatible with class to load.");
        EXPECT_EQ(messageOf([&] { archive.readObject("b", text); }), "Can't load key");
        EXPECT_EQ(messageOf([&] { archive.enter_branch("b"); }), "Can't load key");
        // An archive goes in one direction at a time, and calls for the other are refused with a
        // message of their own.
        EXPECT_EQ(messageOf([&] { archive.write("b", 1); }), "write attempt on an archive open for loading.");
        EXPECT_EQ(messageOf([&] { archive.make_branch("b"); }), "called make_branch on a loading archive");
        EXPECT_EQ(messageOf([&] { archive.leave_current_branch(); }),
                  "enter_branch()/leave_current_branch() mismatch");
    });
    store([](XmlArchive& archive) {
        int32_t number = 42;
        EXPECT_EQ(messageOf([&] { archive.read("b", number); }),
                  "read attempt on an archive open for storing.");
        EXPECT_EQ(messageOf([&] { archive.enter_branch("b"); }), "called enter_branch on a storing archive");
        EXPECT_EQ(messageOf([&] { archive.leave_current_branch(); }),
                  "make_branch()/leave_current_branch() mismatch");
    });
}

TEST_F(XmlArchiveTest, SharedObjectsAreStoredOnce) {
    const auto triangle = std::make_shared<Shape>();
    triangle->corners = 3;
    const auto group = std::make_shared<Group>();
    group->parts = {triangle, triangle};
    Box<int> box;
    box.label = "b";
    store([&](XmlArchive& archive) {
        // The pointer's type is Shape, but the class stored is that of the object itself, so the
        // parts are not lost.
        archive.writePointer("group", std::shared_ptr<Shape>(group));
        archive.writePointer("box", &box);
        archive.writePointer("again", triangle);
    });
    // The group is object 0, the triangle 1 and the box 2. The triangle is written out where it
    // first occurs, inside the group, and both later mentions refer to position 1.
    EXPECT_EQ(storedText(), archiveOf("<group class=\"class Group\">\n"
                                      "\t<parts size=\"2\">\n"
                                      "\t\t<item class=\"class Shape\">\n"
                                      "\t\t\t<corners>3</corners>\n"
                                      "\t\t</item>\n"
                                      "\t\t<item position=\"1\" />\n"
                                      "\t</parts>\n"
                                      "</group>\n"
                                      "<box class=\"class Box(int)\">\n"
                                      "\t<label>\n\t\t<value>b</value>\n\t</label>\n"
                                      "</box>\n"
                                      "<again position=\"1\" />\n"));
    load([](XmlArchive& archive) {
        std::shared_ptr<Shape> loaded;
        std::unique_ptr<Box<int>> loadedBox;
        ASSERT_TRUE(archive.readPointer("group", loaded));
        ASSERT_TRUE(archive.readPointer("box", loadedBox));
        EXPECT_EQ(loadedBox->label, "b");
        const auto* loadedGroup = dynamic_cast<Group*>(loaded.get());
        ASSERT_TRUE(loadedGroup);
        ASSERT_EQ(loadedGroup->parts.size(), 2u);
        EXPECT_EQ(loadedGroup->parts[0]->corners, 3);
        // Compares the pointers and not the corners: a second object with equal content would be
        // wrong.
        EXPECT_EQ(loadedGroup->parts[0], loadedGroup->parts[1]);
        ASSERT_TRUE(archive.readPointer("again", loaded));
        EXPECT_EQ(loaded, loadedGroup->parts[0]);
    });
}

TEST_F(XmlArchiveTest, PositionsHoldWhenObjectsAreSkipped) {
    const auto first = std::make_shared<Shape>();
    const auto second = std::make_shared<Shape>();
    second->corners = 4;
    store([&](XmlArchive& archive) {
        archive.writePointer("forgotten", first);
        archive.writePointer("a", second);
        archive.writePointer("b", second);
    });
    load([](XmlArchive& archive) {
        std::shared_ptr<Shape> a;
        std::shared_ptr<Shape> b;
        // The object under "forgotten" has position 0 and is never read. The reference in b means
        // position 1, so positions must follow the file and not count what has been loaded.
        archive.readPointer("a", a);
        archive.readPointer("b", b);
        EXPECT_EQ(a, b);
        EXPECT_EQ(a->corners, 4);
    });
}

TEST_F(XmlArchiveTest, CraftedPointersAreRefused) {
    // The class names are unknown, inexact, of an unrelated type or missing. The positions are
    // negative, no number, out of range, or those of an object not yet loaded or still being
    // loaded.
    const char* const contents[] = {
        "<p class=\"class Nothing\"></p>",
        "<p class=\"Shape\"></p>",
        "<p class=\"class Shape \"></p>",
        "<p class=\"class Box(int)\"><label><value>no shape</value></label></p>",
        "<p></p>",
        "<p position=\"-1\" />",
        "<p position=\"x\" />",
        "<p position=\"1\" /><q class=\"class Shape\"><corners>3</corners></q>",
        "<p position=\"0\" /><q class=\"class Shape\"><corners>3</corners></q>",  // not loaded yet
        // a group that holds itself
        "<p class=\"class Group\"><parts size=\"1\"><item position=\"0\" /></parts></p>",
    };
    for (const char* content : contents) {
        craft(content);
        EXPECT_NE(failure([](XmlArchive& archive) {
                      std::shared_ptr<Shape> shape;
                      archive.readPointer("p", shape);
                  }),
                  "")
            << content;
    }
}

TEST_F(XmlArchiveTest, AnObjectHasOneSoleOwner) {
    craft("<p class=\"class Shape\"><corners>3</corners></p><q position=\"0\" />");
    load([](XmlArchive& archive) {
        std::unique_ptr<Shape> owner;
        std::unique_ptr<Shape> second;
        std::shared_ptr<Shape> shared;
        archive.readPointer("p", owner);
        // The object at position 0 already belongs to a unique pointer. Handing it to another
        // owner of either kind would have it deleted twice.
        EXPECT_THROW(archive.readPointer("q", second), persist::exception);
        EXPECT_THROW(archive.readPointer("q", shared), persist::exception);
        // Reading p itself again, this time as shared, makes position 0 a shared object. From then
        // on q may share it but still not own it alone.
        archive.readPointer("p", shared);
        EXPECT_THROW(archive.readPointer("q", second), persist::exception);
        EXPECT_TRUE(archive.readPointer("q", shared));
    });
}

TEST_F(XmlArchiveTest, AnUnknownClassReadsAsMissingWhereThatIsAllowed) {
    const auto strange = std::make_shared<Unregistered>();
    store([&](XmlArchive& archive) {
        archive.writePointer("style", strange);
        // The second entry is a mere reference to the first, whose class is unknown, so it must
        // read as missing too.
        archive.writePointer("style", strange);
    });
    load([](XmlArchive& archive) {
        auto style = std::make_shared<Shape>();
        EXPECT_FALSE(archive.readPointer("style", style, 0, false));
        EXPECT_FALSE(archive.readPointer("style", style, 1, false));
        // Unlike a plain value, which keeps its content when its key is missing, the pointer is
        // emptied.
        EXPECT_EQ(style, nullptr);
        EXPECT_THROW(archive.readPointer("style", style), persist::exception);
    });
}

TEST_F(XmlArchiveTest, ListsOfValuesKeepTheirOrder) {
    const std::vector<wxString> names = {"one", "", "<three>"};
    store([&](XmlArchive& archive) { xml_serialize(archive, "names", names.begin(), names.end()); });
    load([&](XmlArchive& archive) {
        std::vector<wxString> loaded = {"zero", "four"};
        // Inserts behind the first element, which shows that the loaded ones keep their order and
        // spare what is already there.
        xml_serialize(archive, "names", std::inserter(loaded, loaded.begin() + 1));
        EXPECT_EQ(loaded, (std::vector<wxString>{"zero", "one", "", "<three>", "four"}));
        // A pair of iterators is for storing. With a loading archive it is refused, although the
        // call compiles.
        EXPECT_EQ(messageOf([&] { xml_serialize(archive, "names", loaded.begin(), loaded.end()); }),
                  "called xml_serialize 4 params overload with a loading archive");
    });
    for (const auto& [content, message] :
         {std::pair("<names></names>", "missing size attribute for node names"),
          std::pair("<names size=\"4000000000\"><item><value></value></item></names>", "Can't load key")}) {
        craft(content);
        EXPECT_EQ(failure([](XmlArchive& archive) {
                      std::vector<wxString> loaded;
                      xml_serialize(archive, "names", std::back_inserter(loaded));
                  }),
                  message);
    }
}

TEST_F(XmlArchiveTest, AnArchiveIsFinishedWithoutClose) {
    {
        XmlArchive archive;
        archive.open(path, true, key, keyLength);
        archive.write("a", 1);
    }
    EXPECT_EQ(storedText(), archiveOf("<a>1</a>\n"));
}

TEST_F(XmlArchiveTest, AFullDiskIsToldByCloseAndNeverByTheDestructor) {
    const FullDisk disk(1000);
    // The first round asks through close() and must be told. The second leaves the writing to the
    // destructor, from which an exception would end the program.
    for (const bool ask : {true, false}) {
        XmlArchive archive;
        archive.open(path, true, key, keyLength);
        archive.write("a", wxString('x', 1000));
        if (ask) {
            EXPECT_THROW(archive.close(), OvException);
        }
    }
}

TEST_F(XmlArchiveTest, ItLoadsFromStreamsAndDumpsItsText) {
    store([](XmlArchive& archive) { archive.write("a", 1); });
    const std::string file = readFile(path);
    wxMemoryInputStream stream(file.data(), file.size());
    XmlArchive archive;
    archive.loadFromStream(stream, key, keyLength);
    EXPECT_TRUE(archive.hasChild("a"));

    // The last argument has the text written beside the archive, under its path with .txt added.
    // It is UTF-16, so the number of characters is half that of the bytes.
    archive.open(path, false, key, keyLength, true);
    const std::string dumped = readFile(path + ".txt");
    wxRemoveFile(path + ".txt");
    EXPECT_EQ(Ov::fromUtf16({reinterpret_cast<const char16_t*>(dumped.data()), dumped.size() / 2}),
              archiveOf("<a>1</a>\n"));
}

TEST_F(XmlArchiveTest, WhatIsNoArchiveIsRefused) {
    // This is well-formed XML, but its root is not that of an archive.
    writeFile(path, "<?xml version=\"1.0\"?><other></other>");
    EXPECT_EQ(failure([](XmlArchive&) {}), "file " + path + " is not a valid persist XML archive");

    // A wrong key gives garbage, which must end in one of the known exceptions whatever it looks like.
    for (int i = 0; i < 20; ++i) {
        store([](XmlArchive& archive) { archive.write("a", 1); });
        XmlArchive archive;
        try {
            archive.open(path, false, "another key", 11);
            ADD_FAILURE();
        } catch (const OvException&) {
        } catch (const persist::exception&) {
        }
    }
}

TEST_F(XmlArchiveTest, ADamagedFileNeverDoesMoreThanThrow) {
    // Whether the damaged text loads doesn't matter, as some changes leave it valid. A crash, or
    // an exception of a type not caught here, fails the test.
    const auto tryToLoad = [](const std::string& file) {
        try {
            wxMemoryInputStream stream(file.data(), file.size());
            XmlArchive archive;
            archive.loadFromStream(stream, key, keyLength);
            std::shared_ptr<Shape> shape;
            archive.readPointer("g", shape);
        } catch (const OvException&) {
        } catch (const persist::exception&) {
        } catch (const Ov::TextException&) {
        }
    };
    // The archive has an object, a list with a size and a reference by position, so the damage
    // reaches each of these. It is passed as plain text, which lets a changed byte meet the parser
    // directly.
    const std::string whole = archiveOf(
                                  "<g class=\"class Group\"><parts size=\"2\"><item class=\"class "
                                  "Shape\"><corners>3</corners></item>"
                                  "<item position=\"1\" /></parts></g>")
                                  .utf8_string();
    // Cuts the text off at each position, and also puts each of seven characters there in turn:
    // five that matter to the markup or a number, a blank, and a byte that UTF-8 doesn't allow.
    for (size_t at = 0; at < whole.size(); ++at) {
        tryToLoad(whole.substr(0, at));
        for (const char other : {'<', '>', '/', '"', '0', ' ', '\xFF'}) {
            std::string damaged = whole;
            damaged[at] = other;
            tryToLoad(damaged);
        }
    }
}
