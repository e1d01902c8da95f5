<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!--
    How a value is written: apply the templates to its element, in the mode of its kind or, for text, in none.
    An empty element gives nothing.
  -->

  <!-- The report's texts are escaped already, and their only markup is the line break. -->
  <xsl:template match="text()">
    <xsl:value-of select="." disable-output-escaping="yes"/>
  </xsl:template>

  <!-- A text as it was typed, with its spaces and lines. -->
  <xsl:template match="*" mode="paragraph">
    <p class="typed"><xsl:apply-templates/></p>
  </xsl:template>

  <xsl:template match="*" mode="line">
    <xsl:if test="string()">
      <p><xsl:apply-templates/></p>
    </xsl:if>
  </xsl:template>

  <!-- A room or a component, by the name that the tenant knows. -->
  <xsl:template match="*" mode="name">
    <xsl:apply-templates select="tenantLabel | label[not(string(../tenantLabel))]"/>
  </xsl:template>

  <xsl:template match="*" mode="date">
    <xsl:if test="string() and . != '0000-00-00'">
      <xsl:value-of select="concat(substring(., 9, 2), '/', substring(., 6, 2), '/', substring(., 1, 4))"/>
    </xsl:if>
  </xsl:template>

  <!-- A number as the report holds it. -->
  <xsl:template match="*" mode="figure">
    <xsl:if test=". = 'NaN'">
      <xsl:call-template name="refuse"/>
    </xsl:if>
    <xsl:apply-templates/>
  </xsl:template>

  <xsl:template match="*" mode="amount">
    <xsl:call-template name="number"/>
  </xsl:template>

  <xsl:template match="*" mode="share">
    <xsl:call-template name="number">
      <xsl:with-param name="picture" select="'#.000'"/>
      <xsl:with-param name="scale" select="1000"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="*" mode="reading">
    <xsl:call-template name="number">
      <xsl:with-param name="picture" select="'0.000'"/>
      <xsl:with-param name="scale" select="1000"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="sum">
    <xsl:param name="of"/>
    <xsl:call-template name="number">
      <xsl:with-param name="value" select="sum($of[string()])"/>
    </xsl:call-template>
  </xsl:template>

  <!--
    An amount, unless another picture is given with its scale. It is rounded as the screens do, to the nearest of
    what the number really holds: left to format-number, one piece at 72.325 would cost 72.32 and come to 72.33.
    The number is cut in two, so that each part can be multiplied without error.
  -->
  <xsl:template name="number">
    <xsl:param name="value" select="."/>
    <xsl:param name="picture" select="'#.00'"/>
    <xsl:param name="scale" select="100"/>
    <xsl:variable name="size" select="$value * (1 - 2 * ($value &lt; 0))"/>
    <xsl:variable name="fine" select="$size mod (1 div 1024)"/>
    <xsl:variable name="below" select="floor($size * $scale)"/>
    <xsl:variable name="units" select="$below + ($fine * $scale &gt;= $below + 0.5 - ($size - $fine) * $scale)"/>
    <xsl:if test="string($value)">
      <xsl:if test="string($units) = 'NaN'">
        <xsl:call-template name="refuse"/>
      </xsl:if>
      <xsl:if test="$value &lt; 0 and $units &gt; 0">-</xsl:if>
      <xsl:value-of select="format-number($units div $scale, $picture)"/>
    </xsl:if>
  </xsl:template>

  <!--
    Nobody signs for "NaN": the print ends, with the name of the line that holds the number. The builder refuses
    what it can foresee in the same words, since a phone's own renderer need not pass a message on.
  -->
  <xsl:template name="refuse">
    <xsl:variable name="name" select="../article/label | ../priceScheduleLine/article/label | ../key/label | ../meterType/label | ../label"/>
    <xsl:message terminate="yes">
      <xsl:text>Édition impossible : le tarif ou le relevé</xsl:text>
      <xsl:if test="string($name)">
        <xsl:text> de « </xsl:text>
        <xsl:call-template name="plain">
          <xsl:with-param name="text" select="$name"/>
        </xsl:call-template>
        <xsl:text> »</xsl:text>
      </xsl:if>
      <xsl:text> est incomplet.</xsl:text>
    </xsl:message>
  </xsl:template>

  <!-- A text of the report without its escapes (amp, lt, gt), for a message. -->
  <xsl:template name="plain">
    <xsl:param name="text"/>
    <xsl:variable name="escape" select="substring-after($text, '&amp;')"/>
    <xsl:value-of select="substring-before(concat($text, '&amp;'), '&amp;')"/>
    <xsl:if test="$escape">
      <xsl:value-of select="translate(substring($escape, 1, 1), 'alg', '&amp;&lt;&gt;')"/>
      <xsl:call-template name="plain">
        <xsl:with-param name="text" select="substring-after($escape, ';')"/>
      </xsl:call-template>
    </xsl:if>
  </xsl:template>

  <!-- Those of up to three texts that are not empty, with a space between them. -->
  <xsl:template name="words">
    <xsl:param name="first"/>
    <xsl:param name="second"/>
    <xsl:param name="third" select="/.."/>
    <xsl:param name="space" select="'&#160;'"/>
    <xsl:apply-templates select="$first"/>
    <xsl:if test="string($first) and string($second)"><xsl:value-of select="$space"/></xsl:if>
    <xsl:apply-templates select="$second"/>
    <xsl:if test="concat($first, $second) and string($third)"><xsl:value-of select="$space"/></xsl:if>
    <xsl:apply-templates select="$third"/>
  </xsl:template>

  <!-- A line such as "Contrat : 1204"; none for an empty list of values. -->
  <xsl:template name="fact">
    <xsl:param name="label"/>
    <xsl:param name="value"/>
    <xsl:if test="$value">
      <p><xsl:value-of select="concat($label, ' ')"/><xsl:apply-templates select="$value"/></p>
    </xsl:if>
  </xsl:template>

  <!-- The same for a date; none when it is not set. -->
  <xsl:template name="dated-fact">
    <xsl:param name="label"/>
    <xsl:param name="value"/>
    <xsl:if test="string($value) and $value != '0000-00-00'">
      <p><xsl:value-of select="concat($label, ' ')"/><xsl:apply-templates select="$value" mode="date"/></p>
    </xsl:if>
  </xsl:template>
</xsl:stylesheet>
