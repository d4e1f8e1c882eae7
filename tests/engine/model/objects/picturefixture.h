/*
 * Gives picture tests a data folder of their own with a package of three small frames, and helpers
 * to save photos and to make a cropped picture. The setup for the whole suite switches the
 * program's data folder, writes the package and has the store scan it; the teardown switches back
 * and scans again, so that later suites don't find these frames. The folder paths are static
 * because both steps and savePhoto use them, while each test gets its own frame types.
 */
#pragma once

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/utils.h>

#include "engine/media/packagewriter.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/programenvironment.h"
#include "support/near.h"
#include "support/photos.h"

/// Photos in a folder and a package with frames, which all tests share: frames stay in memory once used.
class PictureTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Ov::BrandingConfig::getInstance();  // read once, with the margins: not from the folder below
        Ov::ProgramEnvironment& program = Ov::ProgramEnvironment::getInstance();
        // Must be read before setDir below replaces it.
        usualDataDir = program.getDataDir();
        folder = wxGetHomeDir() + "/pictures";
        wxFileName::Mkdir(folder + "/Packages", wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        program.setDir(Ov::ProgramEnvironment::Folder::Data, folder);
        // Rectangles are x, y, width, height. The opening of Wide leaves 30 at the left, right and
        // top but 150 - 30 - 60 = 60 at the bottom, so its sides are uneven. Even leaves 30 all
        // around and also has a middle.
        const std::string meta =
            "<package><name>Frames</name><version>1</version><items>"
            "<frame path='Wide' innerRect='30,30,120,60' outerRect='0,0,180,150'/>"
            "<frame path='Even' innerRect='30,30,60,60' outerRect='0,0,120,120' middleRect='30,30,60,60'/>"
            "<frame path='Tall' innerRect='0,0,60,120' outerRect='0,0,60,120' kritter='true'/>"
            "</items></package>";
        // Opaque on the left half; the mask shows the photo there.
        Ov::Image half(180, 150);
        for (int y = 0; y < 150; ++y) {
            for (int x = 0; x < 90; ++x) half.setPixel(x, y, 0, 0, 0);
        }
        // Wide and Tall share this image. Even gets none, so it serves for measures, not for
        // drawing or hit tests.
        const auto frame = Ov::MagickImage(half).writeBlob("PNG");
        Ov::Media::PackageWriter writer(folder + "/Packages/Frames.qpk");
        writer.add("meta.xml", {meta.begin(), meta.end()});
        writer.add("Wide/frame", frame);
        writer.add("Tall/frame", frame);
        writer.finish();
        // Only after finish, when the package is complete on disk.
        Ov::Media::Store::instance().rescanPackages();
    }
    static void TearDownTestSuite() {
        Ov::ProgramEnvironment::getInstance().setDir(Ov::ProgramEnvironment::Folder::Data, usualDataDir);
        Ov::Media::Store::instance().rescanPackages();
    }

    static wxString savePhoto(const wxString& name, int width, int height, int orientation = 0) {
        const wxString path = folder + "/" + name + ".jpg";
        Ov::photos::save(
            path, Ov::photos::makeJpeg({.width = width, .height = height, .orientation = orientation}));
        return "file://" + path;
    }

    /// A photo of 120 by 80 mm at (20, 30) that shows its part at (10, 10) of 90 by 60 mm.
    static OvPicture croppedPicture() {
        OvPicture picture("file:///photos/a.jpg", OvRect(0, 0, 120, 80), false);
        picture.setSize({10, 10, 90, 60});
        // The rectangle is that of the visible part, not of the photo: 20 + 10 = 30 and 30 + 10 =
        // 40. The zeros keep its size of 90 by 60.
        picture.setRect({30, 40, 0, 0});
        return picture;
    }

    static inline wxString folder;
    static inline wxString usualDataDir;
    const Ov::FrameType wideFrame{"pkg://Frames/Wide"};
    const Ov::FrameType kritterFrame{"pkg://Frames/Tall"};
    const Ov::FrameType keyline{OvColour(1, 2, 3), 2};
    // Keeps log messages quiet while a test runs, as some use photos or frames that don't exist.
    wxLogNull quiet;
};
