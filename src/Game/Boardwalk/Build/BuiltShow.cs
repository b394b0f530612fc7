using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>Shows a new house: the street's cards are counted and fly there, and the house falls into its place. A press anywhere speeds this up.</summary>
internal sealed class BuiltShow(BoardView street, BoardwalkTileData tile, Node onStreet, IReadOnlyList<Reward> rewards) : Node
{
    private const float UNTIL_CARDS = 0.3f, SECONDS_BETWEEN = 0.1f, FLIGHT_SECONDS = 0.4f;
    private const float FALL = 5, FALL_SECONDS = 0.3f, YIELD = 0.15f, SHAKE = 5;
    private const float RIBBON_SECONDS = 1.4f, FADE_SECONDS = 0.2f, REWARD_SECONDS = 2.33f, READ_SECONDS = 0.8f;

    private static readonly (Vector2 Place, float Turn)[] m_Cards = [(new(-336, 196), 24), (new(314, 228), -20), (new(-96, 326), 9)];

    private readonly Queue<Reward> m_Unseen = new(rewards.Select(static reward => reward with { Title = Text.Key("BOARD_MARK_REACHED") }));
    private bool m_IsHurried;

    /// <summary>The rewards that haven't been shown yet.</summary>
    public IEnumerable<Reward> Unseen => m_Unseen;

    public IEnumerator Play()
    {
        // A press before this moment belongs to the click that built the house, and doesn't speed up the show.
        yield return new Seconds(UNTIL_CARDS);
        Add(new Blocker(0, () => m_IsHurried = true));
        street.CountDown(tile, FLIGHT_SECONDS);
        var house = street.Seen(tile.Index, 0, 0.5f);
        var picture = street.LookOf(tile.Index).Card;
        foreach (var (place, turn) in m_Cards)
        {
            var card = new Image(picture, 92) { Position = house + place, Rotation = turn };
            onStreet.Add(card);
            card.TweenPosition(house + new Vector2(0, 30), FLIGHT_SECONDS, Ease.InBack);
            card.TweenScale(0.3f, FLIGHT_SECONDS, Ease.InQuad).OnComplete(card.Destroy);
            yield return OrHurry(SECONDS_BETWEEN);
        }
        yield return OrHurry(FLIGHT_SECONDS - SECONDS_BETWEEN);
        SoundManager.Instance.PlaySound(tile.IsMaxLevel ? SoundNames.UPGRADE_STREET_WITH_HOTEL : SoundNames.UPGRADE_STREET_WITH_HOUSE);
        street.Expecting = -1;
        street.Refresh(tile);
        var fall = Tween.Between(FALL, 0f, FALL_SECONDS, height => street.Falling = (tile.Index, height), Ease.InQuad).Of(street);
        yield return new Until(() => fall.IsOver);
        Land(house);
        var ribbon = ShowRibbon();
        yield return new Seconds(READ_SECONDS);
        yield return OrHurry(RIBBON_SECONDS - READ_SECONDS);
        var fade = ribbon.TweenAlpha(0, FADE_SECONDS, Ease.Linear);
        yield return new Until(() => fade.IsOver);
        yield return BoardwalkPopup.UntilInSight();
        while (m_Unseen.TryDequeue(out var reward))
        {
            PopupManager.Instance.Show(reward with { IsAtTable = true });
            yield return new Seconds(READ_SECONDS);
            yield return OrHurry(REWARD_SECONDS - READ_SECONDS);
            if (m_IsHurried && PopupManager.Instance.Top is RewardPopup banner) banner.Hide();
        }
    }

    protected override void OnDestroy()
    {
        street.Counted = null;
        foreach (var reward in rewards) reward.Held?.Dispose();
    }

    private WaitForSecondsOrUntil OrHurry(float seconds) => new(seconds, () => m_IsHurried);

    private void Land(Vector2 house)
    {
        street.GiveWay(tile.Index, YIELD);
        onStreet.TweenShake(SHAKE, onStreet.X, FALL_SECONDS, 4);
        TileLight.Shine(onStreet, house);
    }

    /// <summary>Shows what the street pays with its new house.</summary>
    private Node ShowRibbon()
    {
        var look = street.LookOf(tile.Index);
        var pays = Amounts.Written(look.Paid(tile.Current?.Reward ?? 0));
        var ribbon = new Node
        {
            Y = 300,
            Scale = new Vector2(0.3f, 0),
            Content =
            {
                new Frame("fx/ribbon") { Size = new Vector2(760, 124) },
                new Label(Text.Key("X_PAYS_Y_NOW", ("STREET", look.Name), ("AMOUNT", pays)), TextLook.Title, 40)
                { Y = 6, MaxWidth = 560 },
            },
        };
        Add(ribbon);
        ribbon.TweenScale(1, 0.25f, Ease.OutBack);
        return ribbon;
    }
}
