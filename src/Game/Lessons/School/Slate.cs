using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.Game.Lessons.School;

/// <summary>The slate on which the lessons are written, in a wooden frame.</summary>
internal sealed class Slate : Frame
{
    public static readonly TextLook Chalk = new("Chalk", "#FFFBEA", "#E4EADC"), SoftChalk = new("SoftChalk", "#BFD6C8", "#BFD6C8")
    {
        Face = FontFace.Bold,
    };

    private static readonly string[] m_Drawings = ["hand", "rank", "bet"];

    public Slate(Vector2 size) : base("lessons/slate")
    {
        Size = size;
        Add(new Image("lessons/wiped", size.X * 0.92f));
    }

    /// <summary>Makes the chalk drawing for a lesson, with a tick if the player has learnt it.</summary>
    /// <param name="chapter">The lesson.</param>
    /// <param name="isLearnt">Whether the player has learnt the lesson.</param>
    /// <param name="isNew">Whether the tick appears with an animation.</param>
    public static Node Drawing(Tournament chapter, bool isLearnt, bool isNew = false)
    {
        var lesson = Math.Clamp(chapter.Template.PokerTutorial?.PokerTutorialId ?? 1, 1, m_Drawings.Length);
        var tick = new Image("lessons/chalk_tick", 236) { Y = 10, Active = isLearnt };
        if (isNew)
        {
            tick.Scale = new Vector2(0.2f);
            tick.TweenScale(1, 0.4f, Ease.OutBack).Delay(0.5f);
        }
        return new Node
        {
            Content =
            {
                new Image("lessons/chalk_ring", 280) { Alpha = 0.5f },
                new Image("lessons/chalk_" + m_Drawings[lesson - 1], 206) { Alpha = isLearnt ? 0.42f : 1 },
                tick,
            },
        };
    }

    public static Text NumberedNameOf(Tournament chapter) => Text.Key("NUMBERED",
        ("NUMBER", (TutorialManager.Instance.Chapters.TakeWhile(other => other.SaloonId != chapter.SaloonId).Count() + 1)
            .ToString(CultureInfo.InvariantCulture)),
        ("NAME", NameOf(chapter)));

    public static Text NameOf(Tournament chapter) => Text.Key(chapter.Template.PokerTutorial?.NameLanguageKey ?? "");
}
