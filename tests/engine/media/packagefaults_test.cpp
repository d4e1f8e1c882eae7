/*
 * Builds packages from one fixed set of files and varying items, and checks the words in which the
 * writer's final check turns them down. complaintAbout() returns the text of the exception, or
 * nothing for a sound package, so a case is a pair of items and a part of the expected text. Each
 * call also checks that a refused package leaves no file behind.
 */
#include <gtest/gtest.h>
#include <wx/filefn.h>
#include <wx/filename.h>

#include "engine/core/exceptiontext.h"
#include "engine/media/packagewriter.h"

using namespace Ov;

namespace {

/// What the maker of a package hears: its "meta.xml" has these items, its files are "leaf.png" and a frame
/// "Oak".
std::string complaintAbout(const std::string& items, const std::string& version = "<version>1</version>") {
    const wxString path = wxFileName::CreateTempFileName("/tmp/orvela-faults-");
    wxRemoveFile(path);
    const std::string meta =
        "<package><name>Wood</name>" + version + "<items>" + items + "</items></package>";
    std::string complaint;
    try {
        // The writer lives inside the try block, so it is gone before the file is looked for.
        Media::PackageWriter writer(path);
        writer.add("meta.xml", {meta.begin(), meta.end()});
        for (const char* file : {"leaf.png", "leaf.png@canvas", "Oak/frame", "Oak/frame-1", "Oak/mask"})
            writer.add(file, {1});
        writer.finishChecked();
    } catch (const std::exception& error) {
        complaint = textOf(error).utf8_string();
    }
    EXPECT_EQ(wxFileExists(path), complaint.empty()) << "a file appears only when it is sound";
    if (wxFileExists(path)) wxRemoveFile(path);
    return complaint;
}

const std::string leaf = "<image path='leaf.png'/>";
const std::string oak = "<frame path='Oak' innerRect='30,30,240,240' outerRect='0,0,300,300'/>";

}  // namespace

TEST(PackageFaults, AreToldToWhoeverMakesThePackage) {
    EXPECT_EQ(complaintAbout(leaf + oak + "<pack path='All' name='All'><item path='leaf.png'/></pack>"), "");
    // With nothing added the frame lacks its inner rectangle, and the fault is told by its place
    // in the XML.
    const auto oakWith = [](const std::string& more) {
        return leaf + "<frame path='Oak' outerRect='0,0,300,300' " + more + "/>";
    };
    // The first case leaves out the frame, so its files belong to no item. "Leaf.png" differs from
    // the file only in its case. 245 is no multiple of 30, and a middle of 180 holds 180 / 120 =
    // 1.5 patterns.
    const std::pair<std::string, std::string> cases[] = {
        {leaf, "no item names the file \"Oak\""},
        {leaf + oak + "<background path='Leaf.png'/>", "no file for the item \"Leaf.png\""},
        {leaf + oak + "<picture path='leaf.png'/>", "no items of the kind \"picture\""},
        {leaf + oak + "<pack path='leaf.png'/>", "two items have the path \"leaf.png\""},
        {leaf + oak + "<pack path='All'><item path='leave.png'/></pack>",
         "\"leave.png\" is named, but no item"},
        {"<image path='leaf.png' pageFormats='A4'/>" + oak, "A4"},
        {oakWith(""), "line 1 column"},
        {oakWith("innerRect='30,30,240,245'"), "frame \"Oak\": all numbers must be multiples of 30"},
        {oakWith("innerRect='30,30,240,240' middleRect='60,60,180,180' pattern='120'"),
         "a whole number of patterns"},
    };
    for (const auto& [items, words] : cases)
        EXPECT_NE(complaintAbout(items).find(words), std::string::npos) << complaintAbout(items);
    EXPECT_NE(complaintAbout(leaf + oak, "").find("the version is missing"), std::string::npos);
}
