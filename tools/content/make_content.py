#!/usr/bin/env python3
"""Writes all tables of the game from the lists beside this file and the texts in assets/Texts:

    tools/content/make_content.py build/assets"""
import make_character
import make_goals
import make_hunts
import make_leagues
import make_rifles
import make_settings
import make_shop
import make_texts

for part in (make_rifles, make_hunts, make_goals, make_shop, make_character, make_leagues, make_settings, make_texts):
    part.make()
