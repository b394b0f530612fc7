using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hints;

public static class HintsExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("TipPopup", static () => new Node { Stretch = 0, Content = { LobbyExhibits.With([]) } },
            Say("Welcome", new TipObject(TipId.Intro1, Text.Key("TIP_INTRO_1"))
            {
                Title = Text.Key("WELCOME_REWARD"),
                Animation = "welcome",
                Gift = new Reward(RewardType.Chips, Text.Key("WELCOME_REWARD"), 50_000),
            }),
            Say("Cards", new TipObject(TipId.Intro2, Text.Key("TIP_INTRO_2")) { Place = HostPlace.Below }),
            Say("Much to say from below", new TipObject(TipId.BoardwalkFirstUpgrade, Text.Key("TIP_BOARDWALK_FIRST_UPGRADE")) { Place = HostPlace.Below }),
            Say("Much to say", new TipObject(TipId.Prestige, Text.Key("TIP_PRESTIGE"))),
            Say("Much to say about a window", new TipObject(TipId.SitNGoRing, Text.Key("TIP_SIT_N_GO_RING")) { Place = HostPlace.Under }),
            Say("Something to take", new TipObject(TipId.SpinningWheelIntroductionWithReward, Text.Key("SPINNING_WHEEL_INTRODUCTION_FREE_ITEM"))
            {
                FirstButton = new(Text.Key("TAKE_GIFT"), static () => { }),
            }),
            Say("Much to say, with a page", new TipObject(TipId.TowerInfo, Text.Key("TIP_TOWER_INFO"))
            {
                IsLong = true,
                FirstButton = new(Text.Key("READ_MORE"), static () => { }),
                SecondButton = new(Text.Key("OK"), static () => { }),
            }),
            Say("All lessons learnt", new TipObject(TipId.TutorialCompleted, Text.Key("TIP_TUTORIAL_COMPLETED"))
            {
                Animation = "cheer",
                Outfit = "mortarboard",
            }),
            Say("Question", new TipObject(TipId.TutorialIntroQuestion, Text.Key("TIP_TUORIAL_INTRO_NO_FOLLOW_UP_QUESTION"))
            {
                FirstButton = new(Text.Key("LEARN_POKER"), static () => { }),
                SecondButton = new(Text.Key("EXPLORE_GAME"), static () => { }),
            })),
    ];

    private static ExhibitState Say(string name, TipObject tip) => new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        var popups = new PopupLayer { Name = "Popups", Layer = UiLayers.Popups };
        node.Add(popups);
        if (tip.Gift is not null) HubEvents.OnCardsHeldBack.Raise();
        popups.Show(tip);
    })));
}
