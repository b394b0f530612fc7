using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Community;

/// <summary>What a club has won in earlier weeks, metal by metal.</summary>
internal sealed class Rosettes : Node
{
    private static readonly string[] m_Metals = [TrophyKeys.BRONZE, TrophyKeys.SILVER, TrophyKeys.GOLD, TrophyKeys.DIAMOND];

    public Rosettes(IReadOnlyList<CommunityLeaderboardTrophy> trophies)
    {
        var row = new Row { Spacing = 14 };
        Add(row);
        foreach (var metal in m_Metals)
        {
            var amount = trophies.Where(trophy => trophy.TrophyKey == metal).Sum(static trophy => trophy.Amount);
            row.Add(new Node
            {
                Size = new Vector2(76),
                Content =
                {
                    new Image("prizes/rosette_" + metal.ToLowerInvariant(), 84) { Alpha = amount == 0 ? 0.35f : 1, Grey = amount == 0 ? 1 : 0 },
                    new Frame("ui/label")
                    {
                        Active = amount > 0,
                        Size = new Vector2(42, 34),
                        Position = new Vector2(24, -28),
                        Content = { new Label(amount.ToString(CultureInfo.InvariantCulture), TextLook.Plain, 20) { MaxWidth = 34 } },
                    },
                },
            });
        }
    }
}
