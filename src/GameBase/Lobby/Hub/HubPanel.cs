using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;

namespace Quillfern.GameBase.Lobby.Hub;

/// <param name="Kind">The card's picture: cash, sitngo or spin.</param>
/// <param name="Title">The text at the top of the card.</param>
/// <param name="Feature">The picture of the object on the card.</param>
/// <param name="FeatureY">How far the object's picture is above the middle of the card.</param>
public sealed record HubPanelLook(string Kind, Text Title, string Feature, float FeatureWidth = 286, float FeatureY = 94);

/// <summary>
/// A kind of table as a card in a wooden frame, with a button to sit down. The whole card can be pressed. It is 400 units wide, and the
/// lobby scales it.
/// </summary>
public sealed class HubPanel : Node
{
    private const float PICTURE_WIDTH = 448;
    private const float LIGHTS_UP = 0.83f;
    private const float ROW_WIDTH = 316, ROW_HEIGHT = 36, ROW_GAP = 8;

    private readonly Node m_Card = new() { Name = "Card" };
    private readonly Button m_Button;
    private readonly Label m_Name;
    private Node? m_Night;
    private TableLock? m_Lock;
    private TableBadge? m_Badge;
    private float m_NextRow = -130;

    public HubPanel(HubPanelLook look, Text name, Button button)
    {
        Name = "HubPanel_" + look.Kind;
        Size = new Vector2(400, 620);
        Feature = new HubFeature(look.Feature, look.FeatureWidth) { Y = look.FeatureY };
        m_Button = button;
        (m_Button.Size, m_Button.Y) = (new Vector2(290, 96), -258);
        m_Card.Add(new Image("lobby/card_" + look.Kind, PICTURE_WIDTH));
        m_Card.Add(Feature);
        m_Card.Add(new Shine { Size = new Vector2(352, 268), Y = 92 });
        m_Card.Add(new Label(look.Title.InCapitals, TextLook.Title, 32) { Y = 253, MaxWidth = 290 });
        m_Card.Add(m_Name = new Label(name, TextLook.DarkBold, 34) { Y = -86, MaxWidth = 330 });
        m_Card.Add(m_Button);
        Add(m_Card);
        AddComponent(new PointerEvents { Entered = _ => Lift(true), Exited = _ => Lift(false), Clicked = _ => Press() });
    }

    /// <summary>How long <see cref="Unlock"/> takes, in seconds.</summary>
    public const float UNLOCK_SECONDS = TableLock.SECONDS + LIGHTS_UP;

    public HubFeature Feature { get; }

    /// <summary>Whether the card is dark, since the player can't sit down at its table.</summary>
    public bool IsClosed => m_Night is not null;

    /// <summary>Whether a lock waits for <see cref="Unlock"/>.</summary>
    public bool IsLocked => m_Lock is not null;

    public void AddFact(Text fact, Text value)
    {
        var amount = new Label(value, TextLook.DarkBold, 26) { Pivot = Anchors.Right, Position = new Vector2(ROW_WIDTH / 2, m_NextRow), MaxWidth = 180 };
        m_Card.Add(new Label(fact, TextLook.Faint, 24)
        { Pivot = Anchors.Left, Position = new Vector2(-ROW_WIDTH / 2, m_NextRow), MaxWidth = ROW_WIDTH - ROW_GAP - amount.PreferredSize.X });
        m_Card.Add(amount);
        m_NextRow -= ROW_HEIGHT;
    }

    /// <summary>
    /// Shows what is special about the table today: how long that lasts, and which table it replaces. Must be called before facts are
    /// added, since this moves the facts down.
    /// </summary>
    public void ShowDay(Tournament table)
    {
        if (TableBadge.Of(table) is not { } badge) return;
        // The upper corners of the card are for signs of other features, such as missions, so the badge goes between them.
        badge.Position = new Vector2(-16, 142);
        Add(m_Badge = badge);
        if (TournamentManager.EventOf(table) is not { } running
            || TournamentManager.Instance.Tournaments.FirstOrDefault(other => other.SaloonId == running.Data.Original) is not { } usual)
            return;
        m_Name.Y += 7;
        m_NextRow -= 12;
        m_Card.Add(new Label(Text.Key("STANDS_FOR_X", ("TABLE", TableFacts.NameOf(usual))), TextLook.Faint, 20)
        {
            Name = "StandsFor",
            Y = -109,
            MaxWidth = 352,
            Wraps = true,
            PrefersOneLine = true,
        });
    }

    /// <summary>Adds the signs of other features, such as the one that says that a mission advances at the table.</summary>
    public void AddMarks(Tournament table) => Add([.. Features.Bring(feature => feature.OnCard(table))]);

    /// <summary>Adds something to the card's picture. When the card closes, it becomes dark together with the picture.</summary>
    public void AddToPicture(Node part) => m_Card.Add(part);

    /// <summary>Adds a sentence below the facts.</summary>
    public void AddAbout(Text about) => m_Card.Add(new Label(about, TextLook.Faint, 24) { Y = m_NextRow, MaxWidth = ROW_WIDTH });

    /// <summary>Darkens the card and puts something in front of it, such as a lock, which takes the place of the badge.</summary>
    public void Close(Node cover, bool hidesButton = false)
    {
        (Feature.Grey, m_Button.Alpha) = (0.8f, hidesButton ? 0 : 1);
        m_Badge?.Scale = Vector2.Zero;
        m_Night = new Image("lobby/card_dusk", PICTURE_WIDTH);
        m_Card.Add(m_Night);
        m_Card.Add(cover);
    }

    /// <summary>Puts a lock in front of the card, for <see cref="Unlock"/>.</summary>
    /// <param name="level">The level that opens the table.</param>
    public void Lock(int level)
    {
        m_Lock = new TableLock(level) { Y = 78 };
        Close(m_Lock, hidesButton: true);
    }

    /// <summary>Shows how the lock springs open and the card lights up.</summary>
    /// <inheritdoc cref="TableLock.Open"/>
    public IEnumerator Unlock(bool isHeard)
    {
        m_Lock?.Open(isHeard);
        m_Lock = null;
        yield return new Seconds(TableLock.SECONDS);
        Open();
        var size = Scale;
        this.TweenScale(size * 1.05f, 0.2f, Ease.OutQuad).Delay(0.13f).OnComplete(() => this.TweenScale(size, 0.25f, Ease.OutBack));
        yield return new Seconds(LIGHTS_UP);
    }

    /// <summary>Brightens the card again. The button appears last.</summary>
    private void Open()
    {
        m_Night?.TweenAlpha(0, 0.13f, Ease.Linear);
        Tween.Between(0.8f, 0, 0.13f, grey => Feature.Grey = grey, Ease.Linear).Of(this);
        Feature.Hop(0.23f);
        m_Badge?.TweenScale(1, 0.25f, Ease.OutBack).Delay(0.13f);
        m_Button.TweenAlpha(1, 0.25f, Ease.Linear).Delay(0.58f);
    }

    private void Press()
    {
        if (m_Button.IsReady) m_Button.Press();
        else m_Button.TweenShake();
    }

    private void Lift(bool up)
    {
        if (up) Feature.Hop();
        Tween.Kill((m_Card, nameof(Lift)));
        m_Card.TweenScale(up ? 1.025f : 1, 0.18f, Ease.OutQuad).Id((m_Card, nameof(Lift)));
    }
}
