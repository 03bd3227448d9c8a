"""The sounds that are played from notes: how loud they are, and how they end."""
import unittest.mock

from project import ContentError, ProjectTest

import sounds


def peak(samples):
    return max(map(abs, samples))


class SoundsTest(ProjectTest):
    def test_the_written_loudness_is_heard(self):
        loud, quiet = (peak(sounds.render([(head, "c5")], False)) for head in ("bell 60", "bell 60 0.5"))
        self.assertAlmostEqual(quiet / loud, 0.5, places=3)

    def test_in_music_a_short_voice_plays_to_the_end(self):
        samples = sounds.render([("flute 100", "- - - - - - - -"), ("drum 100", "c3 -")], True)
        half = len(samples) // 2
        self.assertEqual(samples[:half], samples[half:])
        self.assertGreater(peak(samples), 0)

    def test_a_sound_that_breaks_off_is_refused(self):
        notes = self.root / "sounds.txt"
        notes.write_text("sfx_tap: flute 40 | c5\n")
        sounds.write(notes, self.root)
        with unittest.mock.patch("sounds.RELEASE", 1), self.assertRaisesRegex(ContentError, "sfx_tap"):
            sounds.write(notes, self.root)

    def test_what_is_mistyped_is_named_with_its_line(self):
        notes = self.root / "sounds.txt"
        for score in ("bell 60 | c5 h5", "bel 60 | c5", "bell fast | c5", "bell 0 | c5", "bell 60", ""):
            with self.subTest(score):
                notes.write_text(f"# taps\nbgm_tap: {score}\n")
                with self.assertRaisesRegex(ContentError, r"sounds\.txt:2: bgm_tap: ."):
                    sounds.write(notes, self.root)
