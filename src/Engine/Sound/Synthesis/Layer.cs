namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// One line of a recipe: what is heard, when, how loudly and on which side. The sound can be repeated; <c>level</c>, <c>every</c> and an
/// instrument's <c>pitch</c> can change from repeat to repeat.
/// </summary>
internal sealed class Layer
{
    private readonly Source m_Source;
    private readonly Pitch? m_Pitch;
    private readonly Amount m_At, m_Pan, m_Times, m_Hold;
    private readonly Course m_Level, m_Every;

    public Layer(Settings settings, Source source)
    {
        m_Source = source;
        m_At = settings.Time("at", "0");
        m_Level = settings.NumberCourse("level", "1");
        m_Pan = settings.Number("pan", "0");
        m_Times = settings.Number("times", "1");
        m_Every = settings.TimeCourse("every", "100ms");
        if (source is not Instrument instrument) return;
        m_Pitch = settings.Pitch("pitch") ?? instrument.Pitch;
        m_Hold = settings.Time("hold", "0");
    }

    public void Play(Mix mix, Spot spot, Stroke stroke, Dice dice)
    {
        var times = (int)Math.Round(m_Times.Draw(dice));
        var at = m_At.Draw(dice);
        for (var n = 0; n < times; n++)
        {
            var moment = times > 1 ? (double)n / (times - 1) : 0;
            var level = Course.At(m_Level.Draw(dice), moment);
            var played = m_Pitch is null
                ? stroke
                : new Stroke(Course.At(m_Pitch.Draw(stroke, dice), moment), stroke.Force * level, m_Hold.Draw(dice));
            m_Source.Play(mix, new Spot(at, level, m_Pan.Draw(dice)).Within(spot), played, dice.Another(n));
            at += Course.At(m_Every.Draw(dice), moment);
        }
    }
}
