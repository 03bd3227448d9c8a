"""Writes the tutorial: its nodes, where they point, and what is said.

A sequence is a list of steps, a step a list of nodes. Whoever leaves the game during the first tutorial goes
on with the step that he was in, or with the next one from the first node on that is marked with `done`.
"""
from tutorial_sequences import DEFAULT, LESSONS

MERLOW = "character_npc_male_merlow"


class Tutorial:
    def __init__(self, out):
        self.out = out
        self.nodes = []
        self.places = []

    def sequence(self, name, steps, offline=0, patience=3):
        """The first `offline` steps run without the game server. A control that isn't there is given up after
        `patience` seconds."""
        for number, step in enumerate(steps, 1):
            kept = True
            for index, node in enumerate(step):
                node = {"timeout": patience, **node} if node["type"] == "ui" else dict(node)
                node_id = node.pop("id", f"{name}_{number}_{index + 1}")
                kept = kept and not node.pop("done", False) and index + 1 < len(step)
                self.node(name, f"{name}_{number}", node_id, node,
                          {"trigger": name, "use_fake_data": int(number <= offline)} if index == 0 else {},
                          kept)

    def node(self, sequence, step, node_id, node, first, kept):
        record = {"id": node_id, "step_name": step, "type": node.pop("type"), "can_restore": int(kept),
                  **first}
        if "says" in node:
            record.update(param1=node.pop("who", MERLOW),
                          param2=self.out.text(f"tutorial_{node_id}", node.pop("says")))
        for name in ("param1", "param2", "time", "timeout", "arrow_mode"):
            if name in node:
                record[name] = node.pop(name)
        self.nodes.append(record)
        if node:
            place = {"nodeName": node_id}
            if "at" in node:
                place["mediator"], place["focusName"] = node.pop("at").split("/")
            for name, column in (("size", "AdditiveSize"), ("ring", "maskSize"), ("near", "clickTriggerPos2"),
                                 ("view", "cameraPos")):
                if name in node:
                    place[column] = dict(zip("xyz", node.pop(name)))
            self.places.append({**place, **node})


def generate(out):
    tutorial = Tutorial(out)
    tutorial.sequence("default", DEFAULT, offline=5, patience=8)
    for name, steps in LESSONS.items():
        tutorial.sequence(name, steps)
    out.file("resources/TextAsset/_Static/Battle/tutorial.json", tutorial.nodes)
    out.file("resources/TextAsset/TutorialConfig.json", {"datas": tutorial.places})
