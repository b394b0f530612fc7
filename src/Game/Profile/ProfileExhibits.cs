using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Profile;

public static class ProfileExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("ProfilePopup", static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } },
            State("Player", new UserInformation { UserID = 0, Name = "Thistledown", Level = 27, Chips = 1_284_350, CreationDate = 1_772_400_000 },
                new UserStatistics { TotalHandsPlayed = 8_412, TotalHandsWon = 1_937, BiggestPotWon = 1_862_000, TotalPlayersBusted = 318, BestHand = "quads" }),
            State("New", new UserInformation { UserID = 1, Name = "Guest1001", Level = 1, Chips = 50_000, CreationDate = 1_796_400_000 }, new UserStatistics())),
    ];

    private static ExhibitState State(string name, UserInformation user, UserStatistics statistics) => new(name, node =>
    {
        LevelManager.Instance.ProcessLevelData(
            [new LevelData(1, 100, [Prize.Chips(1_000)]), new LevelData(2, 200, []), new LevelData(27, 5_000, [Prize.Chips(50_000)]), new LevelData(28, 6_000, [])]);
        (UserManager.Instance.Information, UserManager.Instance.Statistics) = (user, statistics);
        user.SetExperience(user.Level == 1 ? 0 : 3_400);
        ((PopupLayer)node.Children[1]).Show<ProfilePopup>();
    });
}
