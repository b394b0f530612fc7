using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>Shows the cards of one pack one by one. Several packs burst together, and all their cards appear at once.</summary>
internal sealed class PackShow : OpeningShow
{
    private const float BURST_SECONDS = 0.7f;
    private const int MOST_PACKS = 7;
    private const float BESIDE_PACK = 150, FOLD_SECONDS = 0.33f;
    private const float CARD_STAYS = 3, TURN_SECONDS = 0.24f, SHINE_SECONDS = 0.5f, LIGHT_SECONDS = 0.5f;
    private const float BETWEEN_CARDS = 0.05f;
    private const float STACKED = 262, CARD = 452, CARD_Y = 50;

    private const float FOOT = 126;

    private static readonly Vector2 m_Button = new(390, 104), m_Stack = new(-560, -10), m_Panel = new(564, 24);

    private readonly OpenedPacks m_Opened;
    private readonly Label m_Left = new("", TextLook.Gold, 32);

    /// <summary>The light behind all cards.</summary>
    private readonly Node m_Light = new();

    /// <summary>The pause of the buttons below the overview, since the player may still be pressing from card to card.</summary>
    private readonly Haste m_Shown = new();
    private Node? m_Foot;

    public PackShow(OpenedPacks opened, Action close) : base(close)
    {
        m_Opened = opened;
        Ground.Add(new Image("table/felt_fern", 2500) { Y = -60 }, new Shade("#0B152699", "#0B152630") { Stretch = 0 });
    }

    /// <summary>False, so that players who press quickly from card to card don't miss the overview.</summary>
    protected override bool ClosesByPress => false;

    protected override void Arrange()
    {
        base.Arrange();
        PlaceFoot();
    }

    protected override IEnumerator Play()
    {
        _ = Stage.Current.Host.Prepare([.. m_Opened.Cards.Select(static card => card.Picture)]);
        yield return Burst();
        if (m_Opened.Count == 1)
            yield return TurnCards([.. m_Opened.Cards.SelectMany(static card => Enumerable.Range(1, card.Amount).Select(copy => (card, copy)))]);
        SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_OVERVIEW);
        Middle.Add(new PackOverview(m_Opened));
        AddButtons();
        yield return Rest(m_Foot);
    }

    private IEnumerator Burst()
    {
        SoundManager.Instance.PlaySound(m_Opened.Pack.HasTag(ItemTags.DIAMOND_CARD_PACK) ? SoundNames.CARD_PACK_INTRO_DIAMOND
            : m_Opened.Pack.HasTag(ItemTags.GOLDEN_CARD_PACK) ? SoundNames.CARD_PACK_INTRO_GOLDEN : SoundNames.CARD_PACK_INTRO_CLASSIC);
        var others = FoldOthers();
        var pack = new Image(m_Opened.Pack.Drawing) { Size = new Vector2(420), Scale = new Vector2(0.4f), Y = 60 };
        Middle.Add(pack);
        pack.TweenScale(1, 0.3f, Ease.OutBack);
        yield return Pause(0.5f);
        pack.TweenShake(8, 0, BURST_SECONDS - 0.1f, 7);
        yield return Pause(BURST_SECONDS);
        // If the player has pressed on, the other packs are still folding.
        others.Destroy();
        SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_EXPLOSION);
        Middle.Add(Celebration.Burst(new Vector2(300, 200), after: 0));
        pack.TweenScale(1.5f, 0.16f, Ease.OutQuad);
        pack.TweenAlpha(0, 0.16f, Ease.Linear).OnComplete(pack.Destroy);
        yield return new Seconds(0.2f);
    }

    /// <summary>Shows several packs side by side, which then fold into the one that bursts.</summary>
    private Node FoldOthers()
    {
        var others = new Node();
        Middle.Add(others);
        for (var i = Math.Min(MOST_PACKS, m_Opened.Count) - 1; i > 0; i--)
        {
            var place = (i + 1) / 2;
            var other = new Image(m_Opened.Pack.Drawing)
            { Size = new Vector2(420), Scale = new Vector2(0.4f), Position = new Vector2((i % 2 == 1 ? 1 : -1) * BESIDE_PACK * place, 60) };
            others.Add(other);
            other.TweenScale(1 - 0.1f * place, 0.3f, Ease.OutBack);
            other.TweenX(0, FOLD_SECONDS, Ease.InExpo).Delay(0.55f);
            other.TweenScale(0, FOLD_SECONDS, Ease.InExpo).Delay(0.55f);
        }
        return others;
    }

    private IEnumerator TurnCards(IReadOnlyList<(DrawnCard Card, int Copy)> cards)
    {
        Middle.Add(m_Light);
        Middle.Add(new Frame("ui/label") { Size = new Vector2(196, 54), Position = m_Stack - new Vector2(0, 232), Content = { m_Left } });
        m_Left.Text = Text.Key("X_CARDS", ("AMOUNT", $"{cards.Count}"));
        var stack = new List<Node>();
        for (var i = 0; i < cards.Count; i++)
        {
            var back = new Image("streets/back", STACKED) { Position = m_Stack + new Vector2(3 * i, 640), Rotation = 3 * (i % 3 - 1) };
            Middle.Add(back);
            stack.Add(back);
            back.TweenY(m_Stack.Y + 3 * i, 0.25f, Ease.OutQuad);
            SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_CARDS_DROP, oneShot: true);
            yield return new Seconds(BETWEEN_CARDS);
        }
        var light = new Node
        {
            Y = CARD_Y,
            Alpha = 0,
            Content = { new Image("fx/rays", 1300) { Light = true, Alpha = 0.6f }, new Image("fx/glow", 1000) { Light = true, Tint = "#FFB85AA0" } },
        };
        m_Light.Add(light);
        light.TweenAlpha(1, LIGHT_SECONDS, Ease.Linear);
        yield return Pause(LIGHT_SECONDS);
        for (var i = cards.Count - 1; i >= 0; i--)
        {
            ShowLeft(i);
            yield return TurnOver(stack[i], cards[cards.Count - 1 - i]);
        }
        m_Light.TweenAlpha(0, LIGHT_SECONDS, Ease.Linear).OnComplete(m_Light.Destroy);
    }

    /// <summary>Shows how many cards are still in the stack. The number jumps briefly.</summary>
    private void ShowLeft(int left)
    {
        var plate = m_Left.Parent!;
        m_Left.Text = Text.Key("X_MORE", ("AMOUNT", $"{left}"));
        plate.Active = left > 0;
        plate.TweenScale(1.2f, 0.15f, Ease.InQuad).OnComplete(() => plate.TweenScale(1, 0.15f, Ease.OutQuad));
    }

    private IEnumerator TurnOver(Node back, (DrawnCard Card, int Copy) drawn)
    {
        back.TweenPosition(new Vector2(0, CARD_Y), TURN_SECONDS, Ease.OutQuad);
        back.TweenScale(new Vector2(0, CARD / STACKED), TURN_SECONDS, Ease.InQuad);
        yield return new Seconds(TURN_SECONDS);
        if (drawn.Card.IsPrecious) yield return Shine(drawn.Card);
        back.Destroy();
        var (owned, isSpare) = (drawn.Card.OwnedAfter(drawn.Copy), drawn.Copy > drawn.Card.Amount - drawn.Card.Spares);
        SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_CARD_TURN_AROUND, oneShot: true);
        var card = new StreetCard(drawn.Card, CARD, owned, isSpare ? drawn.Card.Worth : 0) { Y = CARD_Y, Rotation = -2, Scale = new Vector2(0, 1.06f) };
        var house = drawn.Card.Needed > 0 && !isSpare ? new NextHouse(drawn.Card, owned) { Position = m_Panel } : null;
        if (house is not null) Middle.Add(house);
        Middle.Add(card);
        card.TweenScale(1, TURN_SECONDS, Ease.OutBack);
        yield return Pause(CARD_STAYS);
        house?.Leave();
        card.TweenX(1300, 0.2f, Ease.InQuad).OnComplete(card.Destroy);
    }

    /// <summary>
    /// Lets light in the street's colour break out around a card that is seen from its edge. The light stays behind the card for a moment.
    /// </summary>
    private IEnumerator Shine(DrawnCard card)
    {
        var colour = TileLook.ColourOf(card.Color);
        var light = new Node
        {
            Y = CARD_Y,
            Scale = new Vector2(0.1f, 1),
            Content =
            {
                new Image("fx/rays", 1700) { Light = true, Tint = colour },
                new Image("fx/glow", 1100) { Light = true, Tint = colour },
                new Image("fx/glow", 320) { Light = true, Alpha = 0.7f },
            },
        };
        m_Light.Add(light);
        light.TweenScale(1, SHINE_SECONDS, Ease.InQuad);
        SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_SPECIAL_CARD_START);
        yield return Pause(SHINE_SECONDS);
        SoundManager.Instance.FadeOutSound(SoundNames.CARD_PACK_SPECIAL_CARD_START, 0.1f);
        SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_SPECIAL_CARD_END);
        Middle.Add(Celebration.Burst(new Vector2(300, 400)));
        light.TweenAlpha(0, 0.8f, Ease.InQuad).OnComplete(light.Destroy);
    }

    private void AddButtons()
    {
        AddCross();
        var (streets, pack) = (BoardwalkManager.Instance.StreetsWithCards.Count(), m_Opened.Pack);
        var hasMore = InventoryManager.Instance.GetInventoryAmount(pack) > 0;
        var offer = Text.Key(streets == 1 ? "ONE_UPGRADE_AVAILABLE" : "X_UPGRADES_AVAILABLE", ("AMOUNT", $"{streets}"));
        var build = streets == 0 ? null : new Button(hasMore ? "ui/btn_blue" : "ui/btn_orange", offer, BuildHouses, 30)
        { Name = "BuildHousesButton", Icon = "icons/dice", Size = m_Button, Haste = m_Shown };
        m_Foot = hasMore ? new PacksLeft(pack, build) { Haste = m_Shown } : build;
        if (m_Foot is null) return;
        m_Shown.Begin(Haste.LONG);
        (m_Foot.Anchor, m_Foot.Pivot) = (Anchors.Bottom, Anchors.Centre);
        Add(m_Foot);
        PlaceFoot();
    }

    private void PlaceFoot()
    {
        if (m_Foot is not null) (m_Foot.Y, m_Foot.Scale) = (FOOT * Middle.Scale.Y, Middle.Scale);
    }

    private void BuildHouses()
    {
        if ((BoardwalkManager.Instance.UpgradableStreet ?? BoardwalkManager.Instance.StreetsWithCards.FirstOrDefault()) is { } street)
            BoardwalkPopup.Open(street);
        else BoardwalkPopup.Open();
        Close();
    }
}
